import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { simulator } from './simulator/index.ts'

export default defineConfig({
  base: './',
  plugins: [vue(), simulator()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  test: { environment: 'jsdom', include: ['src/**/*.test.ts', 'simulator/**/*.test.ts'] },
})
