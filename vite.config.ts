import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { classicScripts } from './scripts/packaging.ts'
import { deploymentSettings } from './settings/plugin.ts'
import { simulator } from './simulator/index.ts'

export default defineConfig({
  base: './',
  // Texts are looked up by their keys. Exported one by one, they would take half as much room again.
  json: { namedExports: false },
  plugins: [vue(), deploymentSettings(), simulator(), classicScripts()],
  build: {
    modulePreload: false,
    rolldownOptions: {
      checks: { pluginTimings: false, circularDependency: true },
      // Of two files that import each other, one runs before what it imports is there.
      onLog(level, log, handle) {
        if (log.code === 'CIRCULAR_DEPENDENCY') throw new Error(log.message)
        handle(level, log)
      },
    },
  },
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  test: {
    environment: 'jsdom',
    // Three times as fast as a process for each file.
    pool: 'vmThreads',
    silent: 'passed-only',
    setupFiles: 'scripts/unit-tests.ts',
    testTimeout: 20_000,
    // The first screen of a file brings its whole feature with it.
    hookTimeout: 20_000,
    include: ['src/**/*.test.ts', 'simulator/**/*.test.ts', 'settings/*.test.ts'],
  },
})
