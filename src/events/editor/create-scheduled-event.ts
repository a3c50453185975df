/*
 * Runs the page for scheduling an event around one record, `info`: fields, pickers and story
 * selection write into it, and `draw` derives the visible state from it. `open` fills the form and
 * pushes the page, `setState` runs when the page comes to the top, and saving or deleting closes
 * it and refreshes the schedule. The page is a single shared instance, while requests may outlast
 * a form. Methods that wait therefore hold on to their own `info` and compare it with the current
 * one, which works because each form has its own object.
 */
import { SCHEDULED_EVENT_TITLE_LIMIT } from '../../../contracts/game-server/events';
import type { BookRecord, EpisodeListEntry } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { isRestrictedForReader } from '../../catalog/books/restricted-games';
import { GENERIC_FAILURE } from '../../config/texts';
import { sameId } from '../../core/data/same-id';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { createElement } from '../../core/markup';
import { ConfirmModal } from '../../core/ui/dialogs/confirm-modal';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { setPicture } from '../../core/ui/framed-picture';
import { enterOverlay, OVERLAY_LEVEL } from '../../core/ui/overlay';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import { partsOf, setShown } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';
import { EpisodeList } from '../../live/story-select/episode-list';
import { drawStoryFields, toggleEpisodes } from '../../live/story-select/story-fields';
import type { StoryForm } from '../../live/story-select/story-form';
import { StorySearch } from '../../live/story-select/story-search';
import { isRefusal } from '../../net/server-error';
import { formatDay } from '../event-times';
import { createScheduledEvent } from './create-scheduled-event.template';
import { type EventForm, isComplete } from './event-form';
import { logChange, saveEvent } from './event-requests';
import { StartPickers } from './start-pickers';
import { atLocal, type BlockedTimes } from './start-times';
import '../../core/ui/components/composer.css';
import './create-scheduled-event.css';

const NOT_SAVED = 'We are very sorry but there was a problem saving your event';
const UNSAVED_CHANGES = 'Are you sure you want to exit the event editor? Unsaved changes will be lost.';

/** The page on which a creator schedules, changes or deletes an event, and an administrator anybody's. */
export class CreateScheduledEvent implements PageView, StoryForm {
  /**
   * Made on first use and kept, elements included, so each opening has to clear what the last one
   * left.
   */
  private static shared: CreateScheduledEvent | undefined;

  static get sharedInstance() {
    CreateScheduledEvent.shared ??= new CreateScheduledEvent();
    return CreateScheduledEvent.shared;
  }

  readonly usesCustomHeader = true;
  readonly showsVideos = false;
  /**
   * The values of the form. `open` and `clearForm` put another object here; emptying the old one
   * instead would break the comparisons after a wait and the logging after a close.
   */
  private info: EventForm = {};
  private isAdminMode = false;
  /** A story was chosen since the page last came to the top. */
  private updatedStory = false;
  /**
   * The order of these fields matters: `part` reads `el`, and the inputs, the pickers and the
   * episode list read `part`.
   */
  private readonly el = createElement(createScheduledEvent());
  private readonly part = partsOf(this.el);
  private readonly title = this.part<HTMLInputElement>('create-event-title');
  private readonly email = this.part<HTMLInputElement>('create-event-email');
  private readonly day = this.part<HTMLInputElement>('create-event-date');
  private readonly confirm = new ConfirmModal();
  /**
   * Starting a check makes the one before it stale, so an answer that comes late can't overwrite a
   * newer one.
   */
  private readonly hostChecks = new Latest();
  private readonly pickers = new StartPickers(this.day, this.part('create-event-time'), startTime =>
    this.setInfo({ startTime }),
  );
  private readonly episodes = new EpisodeList(this.part('story-select-episodes'), episode =>
    this.setEpisode(episode),
  );

  private constructor() {
    const { part, title, email } = this;
    const buttons = part('create-event-buttons');
    part('create-event-back').onclick = () => this.goBack();
    part('create-event-admin').onclick = () => {
      this.isAdminMode = !this.isAdminMode;
      this.draw();
    };
    title.oninput = () => {
      // Leading spaces go at once, and the length is cut for text that didn't come through the
      // keyboard too. The field is written only on a difference, as writing can move the caret.
      const text = title.value.trimStart().slice(0, SCHEDULED_EVENT_TITLE_LIMIT);
      if (text !== title.value) title.value = text;
    };
    // The title reaches the record only when the field loses focus, which is why `save` takes the
    // focus away first.
    title.onblur = () => this.setInfo({ title: title.value });
    email.oninput = () => part('create-event-host').classList.remove('error');
    email.onblur = () => this.checkHost();
    // Enter only ends the editing; the blur handlers then take over the value.
    for (const field of [title, email])
      field.addEventListener('keydown', ({ key }) => key === 'Enter' && field.blur());
    part('create-event-avatar').onclick = () =>
      app.viewPlayerProfile(this.info.eventHostData?.playerId ?? null);
    part('story-select-story').onclick = () => viewManager.push(new StorySearch(this));
    part('story-select-episode').onclick = () => toggleEpisodes(this.el);
    // The next value comes from the record and not from the checkbox: undefined or 0 becomes 1,
    // and 1 becomes 0. `draw` then sets the checkbox to match.
    for (const mark of ['pinned', 'hidden'] as const)
      part(`create-event-${mark}`).onchange = () => this.setInfo({ [mark]: this.info[mark] ? 0 : 1 });
    // One lock for both: a save and a delete must not cross.
    part('create-event-save').onclick = () => whileLocked(buttons, () => this.save());
    part('create-event-delete').onclick = () => whileLocked(buttons, () => this.delete());
  }

  getElement() {
    return this.el;
  }

  setBlockedTimes(times: BlockedTimes) {
    this.pickers.blockedTimes = times;
  }

  open(form: EventForm) {
    // A form in progress is never replaced by another call.
    if (this.isOnStack) return;
    this.clearForm();
    // An administrator picks the story in the form.
    const info = form.isInit && form.isAdmin ? { isAdmin: true } : form;
    this.info = info;
    // Title and email are written here because `draw` leaves them alone; otherwise each drawing
    // could overwrite what is being typed.
    this.title.value = info.title ?? '';
    this.email.value = info.eventHostData?.email ?? '';
    // A start that the pickers can't show is dropped, so the record doesn't hold a time that the
    // user can't see.
    if (!this.pickers.show(info.startTime)) info.startTime = undefined;
    // Not awaited: the page opens at once and the episodes follow.
    void this.listEpisodes(info);
    const popped = viewManager.push(this);
    // Over the page's own hook, which would close it without asking.
    const dismiss = () => {
      void this.goBack();
      return true;
    };
    // The overlay is entered right away; what `enterOverlay` returns runs once `popped` resolves.
    void popped.then(enterOverlay({ element: this.el, level: OVERLAY_LEVEL.page, dismiss }));
  }

  /** The page has come to the top, for the first time or again. */
  setState() {
    // An administrator who opens somebody else's event is put into admin mode. On their own event
    // the mode is on only after a story was chosen, and goes off on any other return to the page.
    if (this.info.id && this.info.isAdmin) this.isAdminMode = !this.isOwnEvent || this.updatedStory;
    // Counts for one return only, so it is reset as soon as it has been read.
    this.updatedStory = false;
    this.draw();
  }

  setStory(book: BookRecord, episodes: EpisodeListEntry[], first: EpisodeListEntry | undefined) {
    // Must be set before the page comes back to the top, where `setState` reads it.
    this.updatedStory = true;
    void this.episodes.update(book.id, episodes);
    this.takeStory(book, first);
  }

  clearForm() {
    this.info = {};
    this.isAdminMode = this.updatedStory = false;
    // An answer about the last form's host would otherwise be written into the next form.
    this.hostChecks.cancel();
    this.episodes.clear();
    toggleEpisodes(this.el, false);
  }

  private get isOnStack() {
    return viewManager._getChildren().some(page => page.view === this);
  }

  private get isOwnEvent() {
    return sameId(this.info.eventHostData?.playerId, app.user.userData.id);
  }

  private setInfo(values: EventForm) {
    // Undefined values are copied too, and that is how a host or an episode is removed from the
    // record.
    Object.assign(this.info, values);
    this.draw();
  }

  /**
   * The episode is set along with the book, even to undefined, so that an episode of the previous
   * story never stays with the new one.
   */
  private takeStory({ id, title, tournament }: BookRecord, first: EpisodeListEntry | undefined) {
    this.setInfo({
      bookId: id,
      storyTitle: title,
      storyType: tournament?.isTournament ? 'competitive' : 'regular',
    });
    this.setEpisode(first);
  }

  private setEpisode(episode: EpisodeListEntry | undefined) {
    this.setInfo({ episodeId: episode?.id, episodeTitle: episode?.title });
    toggleEpisodes(this.el, false);
  }

  /**
   * Fills the list of episodes for an event that already has a book. Only a new event, marked by
   * `isInit`, also takes over the story and its first episode; an existing one keeps what was
   * chosen for it.
   */
  private async listEpisodes(info: EventForm) {
    const { bookId, isInit } = info;
    if (!bookId) return;
    const [book, episodes] = await Promise.all([
      app.storyManager.getStoryById(bookId),
      this.episodes.update(bookId),
    ]);
    // The last test catches a form that was closed or replaced during the wait.
    if (!isInit || !book || !episodes || info !== this.info) return;
    const [first] = episodes;
    // A restricted first episode isn't chosen in advance; the story then stands without an
    // episode.
    this.takeStory(book, first && !isRestrictedForReader(first.id) ? first : undefined);
  }

  private draw() {
    const { info, isAdminMode, part, day } = this;
    const host = info.eventHostData;
    // The keys are the ends of class names in the template. The admin switch is offered for a new
    // event or one's own, so for somebody else's event the mode can't be left. Hiding is offered
    // only in admin mode and for a chosen story that isn't regular.
    const shown = {
      'admin-mark': isAdminMode,
      admin: info.isAdmin && (!info.id || this.isOwnEvent),
      host: isAdminMode,
      avatar: host?.isValid,
      message: host && !host.isValid,
      pinned: isAdminMode,
      hidden: isAdminMode && info.bookId && info.storyType !== 'regular',
      delete: info.id,
    };
    for (const [name, isShown] of Object.entries(shown))
      setShown(part(`create-event-${name}`), Boolean(isShown));
    part('create-event-heading').textContent = info.id ? 'Edit Event' : 'New Event';
    part('create-event-admin').ariaPressed = String(isAdminMode);
    // A host who hasn't been checked is undefined, which is no error; only a plain false is.
    part('create-event-host').classList.toggle('error', host?.isValid === false);
    setPicture(part('create-event-avatar'), host?.avatarUrl);
    // Only the day is shown, and 12:00 merely completes the date. An invalid date turns into NaN,
    // which selects the prompt.
    const noon = atLocal(day.value, '12:00');
    part('create-event-date-text').textContent = +noon
      ? `${formatDay(noon)}, ${noon.getFullYear()}`
      : 'Select a date';
    for (const mark of ['pinned', 'hidden'] as const)
      part(`create-event-${mark}`).querySelector('input')!.checked = info[mark] === 1;
    drawStoryFields(this.el, info.storyTitle, info.episodeTitle);
    part<HTMLButtonElement>('create-event-save').disabled = !isComplete(info, isAdminMode);
  }

  /**
   * Ends in one of three ways: a valid host is stored, an invalid one is stored as a mark with the
   * typed address, and a failed request brings back the host from before.
   */
  private async checkHost() {
    const run = this.hostChecks.start();
    const email = this.email.value;
    const before = this.info.eventHostData;
    // Until the answer is here, saving would still name the previous host.
    if (email !== before?.email) this.setInfo({ eventHostData: undefined });
    const host = await app.Managers.serverGateway
      .validateHostByEmail(email)
      .catch(error => log.warn('[EventEditor] The host could not be checked.', error));
    // A newer check or a cleared form has taken over, and this answer belongs to neither.
    if (run.isStale) return;
    if (host) return this.setInfo({ eventHostData: host.isValid ? host : { isValid: false, email } });
    this.email.value = before?.email ?? email;
    this.setInfo({ eventHostData: before });
    showNotice(GENERIC_FAILURE);
  }

  private async save() {
    // Runs the blur handler at once if the title has the focus, so the record is complete before
    // it is read below.
    this.title.blur();
    // Both are held across the waits, because closing the form resets them on the page.
    const { info, isAdminMode } = this;
    // The title may have changed only with the blur above, after the save button was last drawn.
    if (!isComplete(info, isAdminMode)) return;
    const answer = await saveEvent(info, isAdminMode).catch(error =>
      log.warn('[EventEditor] The event was not saved.', error),
    );
    // A failed request and an answer without success end alike, with the form still open for
    // another try.
    if (!answer?.success) return showNotice(NOT_SAVED);
    await this.finish(info);
    // A new event has no id of its own yet and takes the one from the answer. `info` is intact
    // here, since closing replaces the object and doesn't empty it.
    logChange(info.id ? 'edited' : 'created', { ...info, id: info.id ?? answer.eventId }, isAdminMode);
    if (isAdminMode) return;
    showNotice(
      info.id ? 'Your event was successfully updated!' : 'Your event was successfully added to the schedule!',
    );
  }

  private async delete() {
    const { info, isAdminMode } = this;
    // An event that was never saved has no id and nothing to delete.
    if (!info.id || !(await this.confirm.open('Are you sure you want to delete this event?'))) return;
    try {
      await app.Managers.serverGateway.deleteScheduledEvent(info.id);
    } catch (error) {
      log.warn('[EventEditor] The event was not deleted.', error);
      // After a lost answer it is gone already.
      if (!isRefusal(error) || error.status !== 404) return showNotice(GENERIC_FAILURE);
    }
    // Reached after a success and after a 404 alike, so the page closes and the list is refreshed
    // in both cases.
    await this.finish(info);
    logChange('deleted', info, isAdminMode);
  }

  private finish(info: EventForm) {
    // The user may have left meanwhile, and begun another form.
    if (info === this.info) this.close();
    // The promise is returned so that the caller's lock on the buttons lasts until the list is up
    // to date.
    return app.Views.eventSchedule.updateEventList('all');
  }

  private async goBack() {
    // Another attempt to go back while a question is open must not ask a second one.
    if (this.confirm.isOpen()) return;
    const options = { okLabel: 'YES', backButtonAction: ConfirmModal.backButtonActions.OK };
    // Only a record without a single key closes unasked.
    const isEmpty = Object.keys(this.info).length === 0;
    if (isEmpty || (await this.confirm.open(UNSAVED_CHANGES, options))) this.close();
  }

  private close() {
    // Pages may lie above this one, such as the story search, so it pops until this page is gone.
    // The form is cleared after that, when it is no longer on the stack.
    while (this.isOnStack) viewManager.pop(true);
    this.clearForm();
  }
}
