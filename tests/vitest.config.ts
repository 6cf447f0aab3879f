import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

export default defineConfig({
  resolve: { alias: { '@contract': fileURLToPath(new URL('../contract', import.meta.url)) } },
  test: {
    include: ['tests/**/*.journey.ts'],
    // On a busy machine whole roads take their time; a page that hangs is noticed by the single step.
    testTimeout: 180_000,
    // A busy machine starts a server in minutes.
    hookTimeout: 200_000,
    maxConcurrency: 3,
    // Each has a server and a browser of its own.
    maxWorkers: '50%',
    // A page may glide for longer than the usual second.
    expect: { poll: { timeout: 10_000 } },
  },
})
