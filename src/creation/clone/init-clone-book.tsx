/*
 * Mounts the cloning screen and starts its store at once. A finished copy, Back and a confirmed
 * error each end the tool through exit, with a code of their own.
 */
import { type CloneBookProps, CreationToolsExitCode as Code } from '../../package/creation-tools';
import { CreationToolsEngineService } from '../../package/engine/creation-tools-engine-service';
import type { Mount } from '../../package/mount-types';
import { mountTool } from '../mount-tool';
import { CloneBook } from './clone-book';
import { CloneBookStore } from './clone-book-store';

export const initCloneBook: Mount<CloneBookProps> = ({
  container,
  exitCallback,
  engine,
  bookUuid,
  promptRequireLegal,
}) => {
  let store: CloneBookStore;
  const unmount = mountTool(container, exitCallback, exit => {
    store = new CloneBookStore(new CreationToolsEngineService(engine), bookUuid, copy =>
      exit(Code.PassToEpisodeEditing, copy),
    );
    void store.start(promptRequireLegal);
    return (
      <CloneBook
        store={store}
        onBack={() => exit(Code.ReturnToStory)}
        onErrorConfirm={() => exit(Code.Exit)}
      />
    );
  });
  // The store reads its closed flag after finding or accepting documents, so an unmount during
  // that request keeps the copy from being started.
  return () => {
    store.close();
    unmount();
  };
};
