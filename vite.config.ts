import { resolve } from 'node:path';
import { defineConfig, normalizePath, type Plugin, type Rolldown } from 'vite';
import { prodSettings } from './scripts/prod-settings.mjs';

/**
 * The app's code and styles travel with the page; else its first script would have to ask for them. The loading
 * screen's own styles stand in the page, so that its first paint waits for nothing else.
 */
const preloadApp: Plugin = {
  name: 'preload-app',
  transformIndexHtml: {
    order: 'post',
    handler(html, { path, chunk, bundle = {} }) {
      if (path !== '/index.html' || !chunk) return;
      const files = new Set<string>();
      const add = (file: string) => {
        const part = bundle[file] as Rolldown.OutputChunk;
        if (files.has(file)) return;
        files.add(file);
        part.imports.forEach(add);
        for (const style of part.viteMetadata?.importedCss ?? []) files.add(style);
      };
      chunk.dynamicImports.forEach(add);
      const tags = [...files]
        .filter(file => !html.includes(file))
        .map(file => ({
          tag: 'link',
          attrs: {
            ...(file.endsWith('.css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }),
            crossorigin: true,
            href: `/${file}`,
          },
          injectTo: 'head' as const,
        }));
      const inPage = html.replace(/<link rel="stylesheet"[^>]* href="\/(.+?)">/g, (_, file) => {
        const { source } = bundle[file] as Rolldown.OutputAsset;
        return `<style>${source}</style>`;
      });
      return { html: inPage, tags };
    },
  },
};

/** The bundler puts this helper around every `import()`. Its documentation doesn't name it, so it may change. */
const IMPORT_HELPER = '\0vite/preload-helper.js';

/** Hands every `import()` to the app's own loader. */
const ownLoader: Plugin = {
  name: 'own-loader',
  enforce: 'pre',
  load: id =>
    id === IMPORT_HELPER
      ? `import { loadCode } from ${JSON.stringify(normalizePath(resolve('src/core/web/load-code.ts')))};
         export const __vitePreload = loadCode;
         export const __vitePreloadThunk = (load, files) => loadCode(load, files).then(take => take());`
      : undefined,
  generateBundle() {
    if (!this.getModuleInfo(IMPORT_HELPER)) this.error('The bundler has another helper for imports now.');
  },
};

/** By this every server can tell an old build from a new one. The number grows by one a minute. */
const buildFile: Plugin = {
  name: 'build-file',
  generateBundle() {
    const now = new Date();
    const build = String(Math.floor(now.getTime() / 60_000));
    const source = JSON.stringify({ build, date: now.toISOString().slice(0, 10) });
    this.emitFile({ type: 'asset', fileName: 'config.json', source });
  },
};

/** The app names its pictures relative to the page, and the development index lies a folder deeper. */
const assetsForDevelopmentIndex: Plugin = {
  name: 'assets-for-development-index',
  configureServer({ middlewares }) {
    middlewares.use((request, _response, next) => {
      request.url = request.url?.replace(/^\/dev\/assets\//, '/assets/');
      next();
    });
  },
};

/**
 * One file for all that a script needs before it runs. Left alone, the bundler makes a file of every module
 * that a later screen shares with the start: some eighty requests up to the first screen.
 */
function neededBy(script: string, name: string, priority: number): Rolldown.CodeSplittingGroup {
  let needed: Set<string> | undefined;
  return {
    debugName: name,
    priority,
    name(id, graph) {
      if (!needed) {
        needed = new Set(graph.getModuleInfo(normalizePath(resolve(script)))?.importedIds);
        for (const module of needed) {
          for (const imported of graph.getModuleInfo(module)?.importedIds ?? []) needed.add(imported);
        }
      }
      return needed.has(id) ? name : null;
    },
  };
}

/** Mode "development" also builds the development index (dev/), which never ships. Mode "prod" is for real servers. */
export default defineConfig(({ mode }) => {
  const development = mode === 'development';
  return {
    plugins: [preloadApp, ownLoader, buildFile, assetsForDevelopmentIndex, mode === 'prod' && prodSettings],
    define: { __DEVELOPMENT__: JSON.stringify(development) },
    build: {
      target: 'es2022',
      outDir: development ? '.cache/dev-build' : mode === 'prod' ? 'dist-prod' : 'dist',
      emptyOutDir: true,
      assetsDir: 'code',
      modulePreload: {
        polyfill: false,
        // The loader also wants to know a piece that needs no other.
        resolveDependencies: (file, needed) => (needed.length > 0 ? needed : [file]),
      },
      reportCompressedSize: false,
      assetsInlineLimit: 0,
      rolldownOptions: {
        input: ['index.html', ...(development ? ['dev/index.html'] : [])],
        output: development
          ? {}
          : {
              codeSplitting: {
                groups: [neededBy('src/page.ts', 'loader', 2), neededBy('src/main.ts', 'app', 1)],
              },
            },
      },
    },
  };
});
