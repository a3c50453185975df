import { defineConfig } from 'vite';

/** Mode "development" also builds the development index (dev/), which never ships. */
export default defineConfig(({ mode }) => {
  const development = mode === 'development';
  return {
    define: { __DEVELOPMENT__: JSON.stringify(development) },
    build: {
      target: 'es2022',
      outDir: development ? '.cache/dev-build' : 'dist',
      emptyOutDir: true,
      assetsDir: 'code',
      modulePreload: { polyfill: false },
      reportCompressedSize: false,
      assetsInlineLimit: 0,
      rolldownOptions: {
        input: ['index.html', ...(development ? ['dev/index.html'] : [])],
      },
    },
  };
});
