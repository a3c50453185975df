/*
 * Runs the episode editor read-only on a draft and steers it from outside. Signing in and loading
 * the avatars come first, then a draft is found or cloned and the branches of its first episode
 * fill a picker. Choosing a branch writes to a store whose inner part the editor was given; the
 * callbacks go the other way, changing texts before they are drawn and answering moves through the
 * history.
 */
import { app } from '../../src/app/registry';
import { getAvatarSystem, loadAvatarSystem } from '../../src/avatar/system/load-avatar-system';
import { assetsEnvironment, assetsUrl } from '../../src/config/environments';
import { El } from '../../src/core/elements';
import { CreationToolsEngineService } from '../../src/package/engine/creation-tools-engine-service';
import type { DevelopmentPage } from '../development-page';
import { signIn } from '../sign-in';

/** The newest draft of this phone's player, or else a first copy of the short template. */
async function findDraft(client: CreationToolsEngineService) {
  const [own] = await client.loadAllBooks();
  if (own) return own;
  const templates = await app.Managers.engineService.loadAllBookPrompts();
  // The terms are accepted before the clone is asked for, and the wait keeps that order.
  await client.acceptDocuments([(await client.loadDocumentByAliasOrUuid('template-terms')).uuid]);
  return client.cloneBook(templates.find(({ episodes }) => episodes.length === 1)?.id ?? '');
}

export const page: DevelopmentPage = {
  title: 'Episode preview',
  group: 'Declarative screens',
  intro:
    'The editor in read-only mode, steered from outside: its host picks the branch, writes all texts in capitals and skips hidden steps.',
  async open(host, scope) {
    await Promise.all([signIn(), loadAvatarSystem()]);
    // Imported here rather than at the top, so the editor's code loads when the page is opened and
    // after signing in.
    const { initEditor } = await import('../../src/creation/editor/init-editor');
    const { EpisodeStorePublicInterface } = await import(
      '../../src/creation/editor/store/episode-store-public-interface'
    );
    const engine = app.Managers.engineService;
    const client = new CreationToolsEngineService(engine);
    const [episode] = await client.loadBookEpisodes((await findDraft(client)).id);
    if (!episode) return;
    const branches = await client.loadBranchesDataById(episode.id);
    // The last wait is over and the host is still untouched, so a page left meanwhile has nothing
    // to undo.
    if (scope.isEnded) return;

    const outside = new EpisodeStorePublicInterface();
    const picker = host.appendChild(document.createElement('select'));
    picker.ariaLabel = 'Branch';
    picker.style.cssText = 'margin: 8px 16px; color: CanvasText; background: Canvas';
    picker.append(...branches.map(({ id, title }) => new Option(title, String(id))));
    // The branches are handed over before the start branch is chosen from them. Option values are
    // strings, hence the Number.
    scope.listen(picker, 'change', () => {
      outside.updateEpisodeBranches(branches);
      outside.setStackStartBranch(Number(picker.value));
    });
    const container = host.appendChild(El('div'));
    container.style.cssText = 'position: relative; max-width: 390px; height: 700px; --space: 3.9px';
    // Length of the history stack at the previous callback; comparing with it tells back from
    // ahead.
    let depth = 0;
    scope.add(
      initEditor({
        container,
        engine,
        episodeUuid: episode.internal_uuid,
        assetsUrl,
        assetsEnvironment,
        isReadOnly: true,
        externalStore: outside.internalStore,
        currentUserCharacterProps: {},
        gameplayRendererOptions: { avatarResolver: getAvatarSystem(), mouseEventsEnabled: true },
        loadChoiceCosts: () => app.Managers.serverGateway.getChoiceCosts(),
        logAnalyticsEvent: (...event) => console.log(...event),
        // Leaving the editor goes back to the intro branch, so the preview stays mounted.
        exitCallback: () => outside.setStackStartBranch(outside.internalStore.getIntroBranchId()),
        externalCallbacks: {
          onBeforeTextRender: ({ text }) => text.toUpperCase(),
          // A direction is returned just for a step whose text is null; for others the answer is
          // undefined, but depth is still updated. From depth 3 to 2 gives 'goBack', while from 2
          // to 1 gives 'goAhead', so that a hidden step at the bottom of the stack is passed
          // forwards.
          onNavHistoryStackChanged({ navHistoryStacks: { length }, step }) {
            const direction = length < depth && length > 1 ? 'goBack' : 'goAhead';
            depth = length;
            return step?.text === null ? direction : undefined;
          },
        },
      }),
    );
  },
};
