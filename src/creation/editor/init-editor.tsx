/*
 * Mounts the episode editor into the host's container, inside the contexts for the bug tracker,
 * read-only mode, the store and the external callbacks. The editor's two ways out become exit
 * codes for the host's exitCallback, which is called only until the screen is taken away. The
 * elements are built once per mount, so the editor's load effect, which depends on its props
 * object, isn't restarted from here.
 */
import { BugTrackerContext, ExternalCallbacksContext, ReadOnlyContext } from '../../package/contexts';
import { CreationToolsExitCode, type EditorProps } from '../../package/creation-tools';
import { mountScreen } from '../../package/mount';
import type { Mount } from '../../package/mount-types';
import { EpisodeEditor } from './episode-editor';
import type { EditorStore } from './store/editor-store';
import { createEditStoreContextProvider } from './store/store-context';

export const initEditor: Mount<EditorProps & { externalStore?: EditorStore }> = ({
  container,
  exitCallback,
  externalStore,
  isReadOnly = false,
  bugTracker,
  externalCallbacks,
  ...options
}) => {
  if (bugTracker) console.log('[CT] Used bug tracker.');
  const StoreProvider = createEditStoreContextProvider(externalStore);
  let isMounted = true;
  // A save may end after the app has moved on.
  const exit: typeof exitCallback = (...outcome) => isMounted && exitCallback(...outcome);
  const unmount = mountScreen(
    container,
    <BugTrackerContext value={bugTracker}>
      <ReadOnlyContext value={isReadOnly}>
        <StoreProvider>
          <ExternalCallbacksContext value={externalCallbacks}>
            <EpisodeEditor
              {...options}
              onExit={() => exit(CreationToolsExitCode.Exit)}
              onPassToPublishDialog={() =>
                exit(CreationToolsExitCode.PassToPublishDialog, { episodeUuid: options.episodeUuid })
              }
            />
          </ExternalCallbacksContext>
        </StoreProvider>
      </ReadOnlyContext>
    </BugTrackerContext>,
  );
  return () => {
    // Set before the screen goes, so an exit that the unmounting itself might cause isn't passed
    // on either.
    isMounted = false;
    unmount();
  };
};
