/*
 * Hands the creation tools and the credits screen functions that import their code instead of the
 * code itself, so this module has no static import of the editor, the dialogs or the credits.
 */
import { CreationTools, type CreationToolsOptions } from '../package/screens/creation-tools';
import { MusicLicenseAttribution } from '../package/screens/music-license-attribution';

// The app's screens with their tools; each tool's code is loaded with its first use.

export const createTools = (options: CreationToolsOptions) =>
  CreationTools.create(options, {
    // Each loader resolves to the one exported function, not to its module.
    initEditor: async () => (await import('./editor/init-editor')).initEditor,
    initPublishDialog: async () => (await import('./publish/init-publish-dialog')).initPublishDialog,
    initCloneBook: async () => (await import('./clone/init-clone-book')).initCloneBook,
  });

export const createCredits = () =>
  MusicLicenseAttribution.create(
    async () =>
      (await import('./credits/render-music-license-attribution-screen')).renderMusicLicenseAttributionScreen,
  );
