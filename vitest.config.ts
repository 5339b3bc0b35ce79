import { defineConfig, mergeConfig } from 'vitest/config'
import app from './vite.config.ts'

// Tests must not use the settings of a real server, which .env.local or the environment may contain.
process.env.NODE_ENV = 'test'
for (const name in process.env) if (name.startsWith('VITE_')) delete process.env[name]

const noStorageFlag = '--no-experimental-webstorage'

export default mergeConfig(
  app,
  defineConfig({
    envDir: false,
    test: {
      projects: [
        {
          extends: true,
          test: {
            name: 'unit',
            environment: 'happy-dom',
            include: ['src/**/*.test.ts', 'standin/**/*.test.ts'],
            setupFiles: ['tests/unitSetup.ts'],
            // Newer versions of Node.js have their own `localStorage`, which would replace the one of the test
            // environment.
            execArgv: [noStorageFlag].filter(flag => process.allowedNodeEnvironmentFlags.has(flag)),
            // Long timeouts, so that a test doesn't fail only because the machine is busy.
            testTimeout: 60_000,
            hookTimeout: 60_000,
          },
        },
        {
          extends: true,
          test: {
            name: 'browser',
            environment: 'node',
            include: ['tests/**/*.test.ts'],
            globalSetup: ['tests/server.ts'],
            maxConcurrency: 6,
            // On a busy CI server a browser may hang for half a minute. A real fault also fails in the second run.
            retry: process.env.CI ? 1 : 0,
            testTimeout: 240_000,
            // On a slow machine, Chromium may need more than a minute to start.
            hookTimeout: 240_000,
            expect: { poll: { timeout: 60_000 } },
          },
        },
      ],
    },
  }),
)
