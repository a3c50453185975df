import { makeAutoObservable } from 'mobx';
import { engineApiUrl } from '../../config/environments';
import { ServerError } from '../../net/server-error';
import { CreationToolsExitCode as Code, type ExitCallback } from '../../package/creation-tools';
import type { CreationToolsEngineService } from '../../package/engine/creation-tools-engine-service';
import { UnsentText } from '../../storage/unsent-text';
import { ConnectionLostType, isUnavailable } from '../failures';
import type { PublishValues } from './validation';

/** What is typed and chosen in the form, apart from the cover. */
type Texts = Pick<PublishValues, 'storyTitle' | 'episodeTitle' | 'episodeDescription' | 'currentTags'>;

export type DialogData = Awaited<ReturnType<CreationToolsEngineService['loadPublishDialogData']>>;

const HEADING = 'Publish your story!';
const UNKNOWN_ERROR = `An unknown error has occurred.\nVisit ${engineApiUrl} to log in to the web engine and learn more.`;

/** What keeps the episode from going live, as the engine words it. */
class Problems extends Error {}

const textsOf = ({ episode }: DialogData): Texts => ({
  storyTitle: episode.book.title ?? '',
  episodeTitle: episode.title || 'Episode 1',
  episodeDescription: episode.summary ?? '',
  currentTags: episode.book.tags ?? [],
});

/** The publish dialog's way from loading to going live. The form keeps its own values. */
export class PublishStore {
  data: DialogData | undefined = undefined;
  coverSrc = '';
  hasOwnCover = false;
  heading = HEADING;
  /** The working curtain's text, while it shows. */
  progress = '';
  error = '';
  isAuthShown = false;
  isAgreementShown = false;
  popup: 'exit' | 'cover' | 'documents' | undefined = undefined;
  documentsDate = '';
  connectionLost: ConnectionLostType | undefined = undefined;
  isUnavailable = false;
  /** While the engine says whether the agreement has changed. */
  isSubmitting = false;
  private areDocumentsAcknowledged = false;
  private submitted: PublishValues | undefined = undefined;
  private lastCover: Promise<unknown> = Promise.resolve();
  /** As the engine has them. */
  private savedTexts: Partial<Texts> = {};
  private readonly unsent: UnsentText;

  constructor(
    readonly engine: CreationToolsEngineService,
    private readonly episodeUuid: string,
    readonly exit: ExitCallback,
    private readonly loadCover: (address: string) => Promise<string>,
  ) {
    this.unsent = new UnsentText(`publish/${episodeUuid}`);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  set(changes: Partial<PublishStore>) {
    Object.assign(this, changes);
  }

  async load() {
    this.set({ connectionLost: undefined });
    try {
      const data = await this.engine.loadPublishDialogData(this.episodeUuid);
      const address = data.episode.book.imageAlt?.images?.small;
      // Without its cover the book can still be published, or get another.
      const coverSrc = address ? await this.loadCover(address).catch(() => '') : '';
      this.savedTexts = textsOf(data);
      this.set({ data, coverSrc, hasOwnCover: data.episode.book.hasOwnCover ?? false });
    } catch (error) {
      console.error(`error occured during loading episode (${this.episodeUuid}) data`, error);
      this.set({ connectionLost: ConnectionLostType.WITH_REFRESH, isUnavailable: isUnavailable(error) });
    }
  }

  /** What the form begins with: over the engine's values lies what was left here unsent. */
  get initialTexts(): Texts {
    return { ...textsOf(this.data!), ...JSON.parse(this.unsent.read() || '{}') };
  }

  /** Keeps on the device what differs from the engine's values. */
  keepTexts(texts: Partial<Texts>) {
    const saved = new Map<string, unknown>(Object.entries(this.savedTexts));
    const unsent = Object.entries(texts).filter(([name, value]) => String(value) !== String(saved.get(name)));
    this.unsent.keep(unsent.length > 0 ? JSON.stringify(Object.fromEntries(unsent)) : '');
  }

  /** The draft gets its cover at once: a picture is too large to wait on the device. */
  async keepCover(cover: Blob, fileName: string) {
    try {
      await this.uploadCover(cover, fileName);
    } catch (error) {
      console.warn('[CT] The cover was not kept.', error);
      this.set({
        error:
          'Your cover could not be saved yet. It goes along if you publish now, but is lost if you leave.',
      });
    }
  }

  /** Back leads no further than to the form. */
  get isFormCovered() {
    const { data, progress, isSubmitting, connectionLost, isAuthShown } = this;
    return Boolean(data && (progress || isSubmitting || connectionLost || isAuthShown));
  }

  goBack() {
    if (this.progress || this.isSubmitting) return;
    if (!this.data) this.exit(this.isUnavailable ? Code.ShowProfile : Code.Exit);
    else if (this.connectionLost) this.set({ connectionLost: undefined });
    else if (this.isAuthShown) this.set({ isAuthShown: false, heading: HEADING });
    else this.set({ popup: 'exit' });
  }

  async submit(values: PublishValues) {
    if (this.isSubmitting || this.progress) return;
    this.submitted = values;
    this.set({ isSubmitting: true });
    const documentsDate = this.areDocumentsAcknowledged ? '' : await this.findDocumentsDate();
    this.set({ isSubmitting: false });
    if (documentsDate) this.set({ popup: 'documents', documentsDate });
    else if (this.hasOwnCover) await this.applyAndPublish();
    else this.set({ popup: 'cover' });
  }

  acknowledgeDocuments(isAgreementShown = false) {
    this.areDocumentsAcknowledged = true;
    this.set({ popup: undefined, isAgreementShown });
  }

  async applyAndPublish() {
    const { data, submitted, engine } = this;
    if (!data || !submitted || this.progress) return;
    const { episode, userInfo } = data;
    const { storyTitle, episodeTitle, episodeDescription, currentTags, cover, fileName } = submitted;
    this.set({ popup: undefined, error: '', progress: 'Applying changes...' });
    try {
      await Promise.all([
        engine.updateEpisodeInfo(episode.id, episodeTitle, episodeDescription),
        engine.updateStoryInfo(episode.bookId, storyTitle, currentTags),
        cover && fileName && this.uploadCover(cover, fileName),
      ]);
      this.savedTexts = { storyTitle, episodeTitle, episodeDescription, currentTags };
      this.unsent.keep('');
    } catch (error) {
      return this.fail(error);
    }
    if (userInfo.email && userInfo.email_verified) await this.publish(data);
    else this.set({ progress: '', heading: 'Verify your email', isAuthShown: true });
  }

  /** The changes were written before the code was asked for. A second try needs no second code. */
  async postAuthPublish(email: string) {
    if (!this.data) return;
    this.heading = HEADING;
    this.data = { ...this.data, userInfo: { ...this.data.userInfo, email, email_verified: true } };
    await this.publish(this.data);
  }

  /** One after the other, so that the newest cover stays. */
  private uploadCover(cover: Blob, fileName: string) {
    const { id } = this.data!.episode.book;
    const upload = this.lastCover.then(() => this.engine.updateCover(id, cover, fileName));
    this.lastCover = upload.catch(() => undefined);
    return upload;
  }

  private async publish({ episode }: DialogData) {
    try {
      this.set({ progress: 'Validating...' });
      const problems = await this.engine.validate(episode.id);
      if (problems?.length) throw new Problems(problems.map(({ msg }) => msg).join('\n'));
      this.set({ progress: 'Publishing...' });
      if ((await this.engine.publish(episode.bookId, episode.id)) === false)
        throw new Problems(UNKNOWN_ERROR);
      this.exit(Code.ShowStoryCover, { bookUuid: episode.book.uuid });
    } catch (error) {
      this.fail(error);
    }
  }

  private fail(error: unknown) {
    this.progress = '';
    if (error instanceof Problems) this.error = error.message;
    else if (error instanceof ServerError && error.status > 0) {
      const { error: text } = (error.answer ?? {}) as { error?: unknown };
      this.error = typeof text === 'string' ? text : (error.originalMessage ?? UNKNOWN_ERROR);
    } else this.connectionLost = ConnectionLostType.NO_REFRESH;
  }

  /** The day on which the newest unsigned document changed; empty when there is none, or the check fails. */
  private async findDocumentsDate() {
    const answer = await this.engine.engineGet('GET /v1/maintenance').catch(() => undefined);
    const times = answer?.documents?.map(({ updatedAt }) => Date.parse(updatedAt)) ?? [];
    return times.length > 0 ? new Date(Math.max(...times)).toDateString() : '';
  }
}
