/*
 * Leads the reader through groups of tags, one group at a time, and hands the chosen titles to the
 * callback given to `show`. Each step redraws the same modal from the runtime data. While a step
 * is on screen its choices live in the rows' `aria-pressed` attributes, and `advance` copies them
 * to `userTags` before the next step replaces the rows. There is no step back.
 */
import type { BookTag } from '../../../contracts/engine/catalogue';
import type { HashtagGroup } from '../../../contracts/game-server/configuration';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { runtime } from '../../config/runtime';
import { html, setMarkup } from '../../core/markup';
import { startUpperCase } from '../../core/text/text-case';
import { Modal } from '../../core/ui/dialogs/modal';
import { icon } from '../../core/ui/icons';
import './hashtags.css';

/**
 * `title` is what gets saved and compared with the preferred tags, while `label` is what the
 * reader sees.
 */
const tagRow = ({ title, label, image }: BookTag, type: HashtagGroup['type'], isSelected: boolean) => html`
  <button type="button" class="hashtag-row" data-id="${title}" aria-pressed="${String(isSelected)}">
    ${type === 'image' && image && html`<img src="${image}" alt="" draggable="false">`}
    <span>${label}</span>${type === 'image' && icon('check')}
  </button>`;

const isSelected = (row: Element) => row.ariaPressed === 'true';

function logEvent(name: string, parameters?: Record<string, unknown>) {
  app.Managers.analytics.logEvent(`category_preference_${name}`, { isFtue: false, ...parameters });
}

const place = () => ({ location: app.getInstance().screenClassName || 'unknown' });

/** The picker of preferred tags, a group a step. The only way out is through its last step. */
export class UserHashtagsModal extends Modal {
  private groups: HashtagGroup[] = [];
  private step = 0;
  /** The titles chosen at each step so far. */
  private userTags: string[][] = [];
  private save: (hashtags: string[]) => unknown = () => {};

  show(save: (hashtags: string[]) => unknown) {
    // A second call while the picker is open must not swap its callback or reset its step. Without
    // groups there is no first step to draw.
    if (this.isOpen() || !runtime.HASHTAG_GROUPS.length) return;
    this.groups = runtime.HASHTAG_GROUPS;
    this.save = save;
    this.step = 0;
    this.userTags = [];
    // The groups are set before this, since `createModalView` draws a label for each; `loadView`
    // then fills the elements which that markup leaves empty.
    void this.open();
    this.loadView();
    logEvent('shown', place());
  }

  override createModalView() {
    return html`
      <div class="hashtags__progress">
        <div class="hashtags__bar"><span></span></div>
        ${this.groups.map(({ barLabel }) => html`<span class="hashtags__bar-label">${barLabel}</span>`)}
      </div>
      <h2 class="modal-title"></h2>
      <p class="hashtags__subtitle"></p>
      <div class="hashtags__list"></div>
      <p class="hashtags__warning" role="status"></p>
      <p class="hashtags__note">You can change your preferences later</p>
      <button type="button" class="button button--primary button--wide hashtags__action"></button>`;
  }

  override handleEvent({ target }: Event) {
    const row = (target as Element).closest<HTMLElement>('.hashtag-row');
    if (row) this.toggle(row);
    else if ((target as Element).closest('.hashtags__action:enabled')) this.advance();
  }

  /**
   * Valid only while `step` is below the number of groups; the cast hides that it is undefined
   * after the last step.
   */
  private get group() {
    return this.groups[this.step] as HashtagGroup;
  }

  private get rows() {
    return [...this.$modal.querySelectorAll<HTMLElement>('.hashtag-row')];
  }

  private loadView() {
    const { group, type, title, subtitle, buttonText, percentage } = this.group;
    logEvent('loading', place());
    const preferred = app.user.userHashtags?.hashtags ?? [];
    // Sorting works in place, so a copy keeps the shared runtime data in its order. A tag without
    // a priority counts as 0: priorities 2, none, 1 come out as none, 1, 2.
    const tags = [...(runtime.HASHTAG_GROUP_DATA?.[group]?.tags ?? [])];
    tags.sort((one, other) => (one.priority ?? 0) - (other.priority ?? 0));
    const list = this.part('.hashtags__list');
    list.dataset.type = type;
    setMarkup(list, html`${tags.map(tag => tagRow(tag, type, preferred.includes(tag.title)))}`);
    list.scrollTop = 0;
    // A group without steamy tags writes nothing here, so the previous step's warning would stay.
    this.part('.hashtags__warning').textContent = '';
    for (const row of this.rows) this.showWarningMessage(row);

    this.part('.modal-title').textContent = title;
    this.part('.hashtags__subtitle').textContent = subtitle;
    this.part('.hashtags__action').textContent = buttonText;
    this.part('.hashtags__bar > span').style.width = percentage;
    this.$modal.querySelectorAll('.hashtags__bar-label').forEach((label, step) => {
      label.classList.toggle('active', step === this.step);
    });
    this.refreshActionButton();
    logEvent('screen', { step: this.step, group });
  }

  private toggle(row: HTMLElement) {
    const { max = 0 } = this.group;
    // A `max` of 0 or none sets no limit. With a `max` of 3 and three rows chosen, a tap on a
    // fourth leaves it unpressed, while a tap on a chosen row still releases it.
    const hasRoom = !(max > 0) || this.rows.filter(isSelected).length < max;
    row.ariaPressed = String(!isSelected(row) && hasRoom);
    this.showWarningMessage(row);
    this.refreshActionButton();
    logEvent('toggle', { category: row.dataset.id, state: isSelected(row) });
  }

  /** The steamy text row that was drawn or tapped last decides. */
  private showWarningMessage(row: HTMLElement) {
    const tag = row.dataset.id!;
    if (this.group.type !== 'text' || !runtime.NSFW_HASHTAGS?.includes(tag)) return;
    const message = app.clientConfig.getValue(CLIENT_CONFIG.NsfwHashtagSelected, 'message') ?? '';
    // A function as the replacement keeps a `$` in the tag literal.
    const text = isSelected(row) ? message.replaceAll('_tag_', () => tag) : '';
    this.part('.hashtags__warning').textContent = startUpperCase(text);
  }

  /** A group with fewer tags than its minimum must not trap the reader. */
  private refreshActionButton() {
    const { rows } = this;
    // With a minimum of 3 and two rows, both must be chosen; with no rows the button is enabled at
    // once.
    const least = Math.min(this.group.min, rows.length);
    this.part<HTMLButtonElement>('.hashtags__action').disabled = rows.filter(isSelected).length < least;
  }

  private advance() {
    this.userTags[this.step] = this.rows.filter(isSelected).map(row => row.dataset.id!);
    // With two groups, the first tap makes `step` 1 and loads the second group; the next makes it
    // 2 and saves `[['a', 'b'], ['c']]` as `['a', 'b', 'c']`.
    if (++this.step < this.groups.length) return this.loadView();
    void this.save(this.userTags.flat());
    this.close(undefined, true);
    logEvent('closed');
    const view = app.getInstance();
    if (view.screenClassName === 'profile') void view.showShowcaseScreen();
  }
}

export const userHashtagsModal = new UserHashtagsModal('hashtags');
