import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { licences } from './scripts/licences.ts'
import { classicScripts } from './scripts/packaging.ts'
import { deploymentSettings } from './settings/plugin.ts'
import { simulator } from './simulator/index.ts'

const DAYS = 'src/tests/days.test.ts'

export default defineConfig({
  base: './',
  // Texts are looked up by their keys. As named exports they would take half as much space again.
  json: { namedExports: false },
  plugins: [vue(), deploymentSettings(), simulator(), classicScripts(), licences()],
  build: {
    modulePreload: false,
    rolldownOptions: {
      checks: { pluginTimings: false, circularDependency: true },
      // If two files import each other, one of them runs before the other is ready. The build refuses that.
      onLog(level, log, handle) {
        if (log.code === 'CIRCULAR_DEPENDENCY') throw new Error(log.message)
        handle(level, log)
      },
    },
  },
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  test: {
    environment: 'jsdom',
    silent: 'passed-only',
    setupFiles: 'scripts/unit-tests.ts',
    testTimeout: 20_000,
    // The first screen that a test opens loads its whole feature, which takes time.
    hookTimeout: 20_000,
    projects: [
      {
        extends: true,
        test: {
          name: 'all',
          // Threads are three times as fast as a process for each file.
          pool: 'vmThreads',
          include: ['src/**/*.test.ts', 'simulator/**/*.test.ts', 'settings/*.test.ts'],
          exclude: [DAYS],
        },
      },
      // Only a process can have a time zone of its own.
      { extends: true, test: { name: 'days', pool: 'forks', include: [DAYS] } },
    ],
  },
})
