import { CLIENT_CONFIG } from '../../config/client-config';
import { DEFAULT_AVATAR_NAME } from '../../config/flags';
import { TextInputModal } from '../../core/ui/dialogs/text-input-modal';
import { norvanStorage } from '../../storage/norvan-storage';
import type { EpisodePlay } from '../episode-play';

/** Set by the avatar onboarding: the first story then asks for a name. */
const ELIGIBLE = 'ftue_avatar_name_popup_eligible';
const MAX_LENGTH = 24;

/** A reader who has left their first story, or has been asked, keeps their name. */
export const forgetNaming = () => norvanStorage.delete(ELIGIBLE);

/** Asks a reader who is new, or has no name, what their character is called, where a story first needs it. */
export class PlayerNaming {
  /** The next text with the player's name in it waits for the question. */
  isDue: boolean;

  constructor(private readonly play: EpisodePlay) {
    const { isMultiplayer } = play.state;
    const isNameless = !play.partners.playerAvatarManager.getAvatarName('');
    this.isDue = !isMultiplayer && (norvanStorage.get(ELIGIBLE) === 'true' || isNameless);
    if (isMultiplayer) forgetNaming();
  }

  /** Resolves when the name is known; only the first call asks. */
  async askOnce(): Promise<void> {
    if (!this.isDue) return;
    this.isDue = false;
    forgetNaming();
    await this.openSetAvatarNameModal();
  }

  private async openSetAvatarNameModal() {
    const { state, partners } = this.play;
    const { clientConfig, playerAvatarManager } = partners;
    // The question stands over the scene, not over the loading screen.
    state.showLoadingCover = false;
    const dialog = new TextInputModal();
    dialog.minLength = 1;
    dialog.maxLength = MAX_LENGTH;
    dialog.validateOnInput = false;
    const suggestion = clientConfig.getValue(CLIENT_CONFIG.DefaultAvatarName, 'defaultAvatarName');
    const name = await dialog.open({
      value: typeof suggestion === 'string' ? suggestion : DEFAULT_AVATAR_NAME,
      message: "Choose your character's name",
      buttonPrimary: { text: 'Confirm', classes: 'confirm-name-change' },
      buttonSecondary: { classes: 'removed' },
      modal: { classes: 'in-story-rename-modal' },
    });
    playerAvatarManager.setAvatarName(name?.trim() ?? '');
    state.playerName = playerAvatarManager.getAvatarName();
  }
}
