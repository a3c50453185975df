import { makeAutoObservable } from 'mobx';
import type { EngineDocument } from '../../../contracts/engine/accounts';
import { ServerError } from '../../net/server-error';
import type { ExitRecord } from '../../package/creation-tools';
import type { CreationToolsEngineService } from '../../package/engine/creation-tools-engine-service';
import type { RequestState } from '../../package/kit/hooks/use-async-operation-state';

const documentsAskedBy = (error: unknown) =>
  error instanceof ServerError
    ? (error.answer as { documents?: { alias: string }[] } | undefined)?.documents
    : undefined;

/** Has the reader accept a template's documents, then asks for one copy. No effect of a view sends a request. */
export class CloneBookStore {
  state: RequestState = 'None';
  /** The first is the one shown. */
  pending: EngineDocument[] = [];
  private isClosed = false;

  constructor(
    private readonly engine: CreationToolsEngineService,
    private readonly bookUuid: string,
    private readonly onSuccess: (copy: ExitRecord) => void,
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  set(changes: Partial<CloneBookStore>) {
    Object.assign(this, changes);
  }

  /** In a book's record the documents are only a flag; the engine then names them when it refuses the copy. */
  start(promptRequireLegal: unknown) {
    return this.proceed(() =>
      this.engine.fetchDocumentsByUuids(Array.isArray(promptRequireLegal) ? promptRequireLegal : []),
    );
  }

  accept() {
    const [shown, ...rest] = this.pending;
    return this.proceed(async () => {
      if (shown) await this.engine.acceptDocuments([shown.uuid]);
      return rest;
    });
  }

  /** No copy is made for a reader who has left. */
  close() {
    this.isClosed = true;
  }

  private async proceed(findPending: () => Promise<EngineDocument[]>) {
    if (this.state === 'Loading') return;
    this.set({ state: 'Loading' });
    try {
      const pending = await findPending();
      if (this.isClosed) return;
      if (pending.length > 0) this.set({ state: 'Success', pending });
      else await this.copy();
    } catch (error) {
      console.error('[CT] The template could not be copied.', error);
      this.set({ state: 'Error' });
    }
  }

  private async copy() {
    const { engine } = this;
    if (!engine.isAuthorized && !(await engine.engineLogin().catch(() => false)))
      console.error('engine auth went WRONG');
    try {
      const book = await engine.cloneBook(this.bookUuid);
      const [chapter] = await engine.loadBookEpisodes(book.id);
      if (!chapter) throw new Error('The copy has no episode.');
      this.onSuccess({ bookId: book.id, episodeId: chapter.id, episodeUuid: chapter.internal_uuid });
    } catch (error) {
      const asked = documentsAskedBy(error);
      if (!asked?.length) throw error;
      const pending = await engine.loadDocumentsByAliases(asked.map(({ alias }) => alias));
      this.set({ state: 'Success', pending });
    }
  }
}
