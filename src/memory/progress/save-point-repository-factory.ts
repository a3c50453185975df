/*
 * Builds the chain through which progress is read and written: a queue on the outside, then the
 * choice between engine and device memory, then the two stores.
 */
import type { MemoryPartners } from '../memory-partners';
import type { MemoryBankFactory } from '../variables/memory-bank-factory';
import { LocalContinueOnlySavePointRepository } from './local-continue-only-save-point-repository';
import { RemoteSavePointRepository } from './remote-save-point-repository';
import { SingleWriteQueueSaveRepository } from './single-write-queue-save-repository';
import { ThreadAwareSavePointRepository } from './thread-aware-save-point-repository';
import { UnsentPlaces } from './unsent-places';

/** Puts together the one repository behind all progress. */
export const SavePointRepositoryFactory = {
  create(partners: MemoryPartners, banks: MemoryBankFactory, onOvertaken: (threadId: number) => void) {
    // The queue and the remote repository must share this one object. Places that the queue holds
    // back are then known to the remote one when it reads a resume point.
    const unsent = new UnsentPlaces(partners);
    const remote = new RemoteSavePointRepository(partners, banks, unsent);
    const local = new LocalContinueOnlySavePointRepository(partners);
    return new SingleWriteQueueSaveRepository(
      new ThreadAwareSavePointRepository(remote, local, partners.flags),
      unsent,
      onOvertaken,
    );
  },
};
