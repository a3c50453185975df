/*
 * Supplies the story and episode lines of a form: their markup, the code that fills them and the
 * code that folds the episode list. The functions share no variables; they find their elements by
 * class name in the form they are given. Whether the list is open is read from its `removed`
 * class.
 */
import { html } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import { partsOf, setShown } from '../../core/ui/parts';
import { sessionIcon } from '../../multiplayer/widgets/session-icons';

/** The lines of a story form that name its book and its episode. */
export const storyFields = () => html`
  <p class="field-label story-select-label">Story</p>
  <button type="button" class="story-select-line story-select-story"><span></span>${icon('search')}</button>
  <p class="field-label story-select-label">Episode</p>
  <button type="button" class="story-select-line story-select-episode"><span></span>${sessionIcon('down')}</button>
  <div class="story-select-episodes removed"></div>`;

/**
 * Only `undefined` means that nothing is chosen and brings up the prompt; an empty title counts as
 * a choice.
 */
export function drawStoryFields(form: HTMLElement, story: string | undefined, episode: string | undefined) {
  const part = partsOf(form);
  const line = (name: string, text: string | undefined, empty: string) => {
    // The first child is the `span`, so the icon after it survives the new text.
    part(name).firstElementChild!.textContent = text ?? empty;
    part(name).classList.toggle('is-empty', text === undefined);
  };
  line('story-select-story', story, 'Select a story');
  line('story-select-episode', episode, 'Select an episode');
  for (const label of form.querySelectorAll('.story-select-label')) setShown(label, story !== undefined);
  part<HTMLButtonElement>('story-select-episode').disabled = story === undefined;
}

/** Opens the list of episodes if it is closed, unless told otherwise. */
export function toggleEpisodes(form: HTMLElement, open?: boolean) {
  const part = partsOf(form);
  const isOpen = open ?? part('story-select-episodes').matches('.removed');
  setShown(part('story-select-episodes'), isOpen);
  part('story-select-episode').ariaExpanded = String(isOpen);
}
