import { defineConfig, mergeConfig } from 'vitest/config'
import app from './vite.config.ts'

// Tests ignore what .env.local and the environment set for builds.
process.env.NODE_ENV = 'test'
for (const name in process.env) if (name.startsWith('VITE_')) delete process.env[name]

const noStorage = '--no-experimental-webstorage'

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
            // Newer versions of Node.js have a storage of their own, which would hide the page's.
            execArgv: [noStorage].filter(flag => process.allowedNodeEnvironmentFlags.has(flag)),
            // A busy machine is slow, not wrong.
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
            // On a shared machine a browser may starve for half a minute; a fault shows twice.
            retry: process.env.CI ? 1 : 0,
            testTimeout: 240_000,
            hookTimeout: 60_000,
            expect: { poll: { timeout: 60_000 } },
          },
        },
      ],
    },
  }),
)
