import { defineConfig } from '@playwright/test'
import { installChromium } from './scripts/install.mjs'

/** Runs the journeys through the packaged app. Each has a simulated store of its own. */
export default defineConfig({
  testDir: 'e2e',
  testMatch: '*.journey.ts',
  globalSetup: './e2e/build.ts',
  fullyParallel: true,
  forbidOnly: !!process.env.CI,
  reporter: 'list',
  // Tests may be slow on a busy machine.
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: {
    viewport: { width: 360, height: 640 },
    launchOptions: {
      executablePath: installChromium(),
      args: ['--disable-background-networking', '--disable-component-update'],
    },
    actionTimeout: 10_000,
  },
})
