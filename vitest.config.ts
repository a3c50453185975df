import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { findBrowser } from './scripts/find-browser.mjs';

export default defineConfig({
  define: { __DEVELOPMENT__: 'true' },
  test: {
    // Only a failure waits this long; a busy machine must not be one.
    expect: { poll: { timeout: 60_000 } },
    testTimeout: 90_000,
    hookTimeout: 90_000,
    setupFiles: 'scripts/patient-waits.ts',
    // A busy machine takes minutes to open the browser. The setting counts only here, not in the project.
    browser: { connectTimeout: 600_000 },
    projects: [
      {
        extends: true,
        test: {
          name: 'node',
          environment: 'node',
          include: ['{contracts,src,services,library}/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts', 'node_modules/**'],
        },
      },
      {
        extends: true,
        // A package that is found only while the tests run would reload them half way.
        optimizeDeps: { entries: ['src/**/*.{ts,tsx}', '!**/*.test.ts'] },
        test: {
          name: 'browser',
          include: ['src/**/*.browser.test.{ts,tsx}'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 390, height: 844 },
            provider: playwright({ launchOptions: { executablePath: findBrowser() } }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: 'e2e',
          environment: 'node',
          include: ['e2e/**/*.test.ts'],
          testTimeout: 480_000,
        },
      },
    ],
  },
});
