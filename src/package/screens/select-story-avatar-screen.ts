/*
 * Lets the reader pick an avatar style and a name for one book and shows the stored choice in a
 * mounted card. didOpen draws at once with what is known, waits for the book's characters, then
 * draws again with the author's styles. A changed style or name goes to the avatar managers first
 * and is read back from them by the redraw, so the screen keeps no copy of the choice. An upload
 * leads to the cropper and returns with the same options.
 */
import type { BookId, StoryCharacters } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import type { AvatarStyle } from '../../avatar/player/avatar-styles';
import { getChosenName } from '../../avatar/player/player-character';
import { storeCustomAvatar } from '../../avatar/player/store-custom-avatar';
import { AvatarCanvasElement } from '../../avatar/views/avatar-canvas-element';
import { Scope } from '../../core/scope';
import { takeBackButton } from '../../core/ui/back-button';
import { Screen } from '../../core/ui/screen';
import type { AvatarStyleOption } from '../avatar-choice/avatar-cards-select';
import { renderSelectStoryAvatarScreen } from '../avatar-choice/render-select-story-avatar-screen';
import type { SelectStoryAvatarProps } from '../avatar-choice/select-story-avatar-screen';
import type { CardController } from '../mount-types';
import { createAuthorAvatarStyleOptions, createConstantAvatarStyleOptions } from './avatar-style-options';

declare module '../../app/registry' {
  interface Views {
    selectStoryAvatarScreen: SelectStoryAvatarScreen;
  }
}

export interface StoryAvatarChoiceOptions {
  bookId: BookId;
  authorsName?: string;
  onPlay(): unknown;
  onClose(): unknown;
}

/**
 * Partial on purpose of the lookup below: a style without an entry is stored and drawn like the
 * others but logs no event.
 */
const STYLE_EVENTS: Partial<Record<AvatarStyle, string>> = {
  authors: 'avatar_selection_authors_choice',
  transparent: 'avatar_selection_transparent',
  custom: 'avatar_selection_upload',
};

/** Shows the choice of how one book shows the reader's character. Its mount stays for the life of the page. */
export class SelectStoryAvatarScreen extends Screen {
  private controller: CardController<SelectStoryAvatarProps> | undefined;
  /**
   * Spans one opening, from didOpen to didClose; the back button's handler and the pending load of
   * characters hang on it.
   */
  private opening = new Scope();
  private options: StoryAvatarChoiceOptions | undefined;
  /** Both of the book in `options`; absent while its characters are on their way. */
  private characters: StoryCharacters | undefined;
  private authorStyleOptions: AvatarStyleOption[] | undefined;

  override async didOpen(options?: StoryAvatarChoiceOptions) {
    if (!options) return;
    const opening = new Scope();
    this.opening = opening;
    opening.add(takeBackButton(() => options.onClose()));
    // Another book's characters must go before the first draw, or its styles would be offered for
    // this book. For the same book they stay, so a return from the cropper has the full list at
    // once.
    if (options.bookId !== this.options?.bookId) this.characters = this.authorStyleOptions = undefined;
    this.options = options;
    this.updateProps();
    const characters = await app.episodeFiles.getBookCharacters(options.bookId);
    // Tests the local scope, not the field: after a close and a new opening the field holds the
    // newer scope, and the late answer for the former book would overwrite the characters of the
    // present one.
    if (opening.isEnded) return;
    this.characters = characters;
    this.authorStyleOptions = createAuthorAvatarStyleOptions(characters);
    this.updateProps();
  }

  override didClose() {
    this.opening.end();
  }

  /** Empty while a reader without a name waits for the author's. */
  private get avatarName() {
    // With the characters at hand the name follows the book; until then it is the stored name,
    // with the empty string as the fallback.
    return this.characters ? getChosenName(this.characters) : app.playerAvatarManager.getAvatarName('');
  }

  /** Draws the screen from what is stored now. */
  private updateProps() {
    if (!this.options) return;
    const props = this.propsFor(this.options);
    // The first draw mounts into the screen's element and keeps the controller; later ones pass
    // new props to that same mount.
    if (this.controller) this.controller.rerenderWithProps(props);
    else this.controller = renderSelectStoryAvatarScreen({ ...props, container: this.el });
  }

  private propsFor(options: StoryAvatarChoiceOptions): SelectStoryAvatarProps {
    const { playerAvatarManager, storyAvatarManager } = app;
    const { bookId, authorsName } = options;
    // The author's styles come first, so the first of them is both default and recommended; if the
    // author has none, the first constant style takes that place. While the characters load, the
    // list is empty and both are undefined.
    const avatarStyleOptions = this.authorStyleOptions
      ? [...this.authorStyleOptions, ...createConstantAvatarStyleOptions()]
      : [];
    return {
      authorsName,
      onPlay: () => options.onPlay(),
      onClose: () => options.onClose(),
      avatarStyleOptions,
      defaultAvatarStyle: avatarStyleOptions[0]?.style,
      recommendedAvatarStyle: avatarStyleOptions[0]?.style,
      selectedAvatarStyle: storyAvatarManager.getAvatarStyleForStoryUuid(bookId),
      drawAvatarIntoElement: AvatarCanvasElement.drawAvatarIntoElement,
      initialAvatarName: this.avatarName,
      onAvatarNameChange: name => {
        // The author's name, left as it was, is no choice for all other books.
        if (name !== this.avatarName) playerAvatarManager.setAvatarName(name);
        this.updateProps();
      },
      onAvatarStyleChange: style => {
        // Store before redrawing, because propsFor reads the selected style back from the manager.
        storyAvatarManager.setAvatarStyleForStoryUuid(bookId, style);
        this.updateProps();
        const event = STYLE_EVENTS[style];
        if (event) app.Managers.analytics.logEvent(event);
      },
      onCustomAvatarCustomizeClick: ({ onSuccess }) => this.openCropper(options, onSuccess),
    };
  }

  private openCropper(options: StoryAvatarChoiceOptions, afterUpload?: () => void) {
    const view = app.getInstance();
    const comeBack = () => void view.showSelectStoryAvatarScreen(options);
    void view.showCustomUserAvatarCropper({
      avatarURL: app.playerAvatarManager.getCustomStyleAvatarProperties().image ?? '',
      avatarName: this.avatarName,
      onCancel: comeBack,
      // If the picture can't be stored, the result is false and neither the way back nor
      // afterUpload runs. Otherwise the choice screen is asked for first and the upload is
      // reported after that.
      onSuccess(picture) {
        if (!storeCustomAvatar(picture)) return false;
        comeBack();
        afterUpload?.();
        return true;
      },
    });
  }
}
