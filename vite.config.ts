import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vitest/config'
import { compressed } from './scripts/compressed.ts'
import { eager } from './scripts/eager.ts'
import { firstScreens } from './scripts/firstScreens.ts'
import { firstWeights } from './scripts/firstWeights.ts'
import { iconSets } from './scripts/icons.ts'
import { oldEngines } from './scripts/oldEngines.ts'
import { rpx } from './scripts/postcss-rpx.ts'
import { worker } from './scripts/worker.ts'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const server = `http://localhost:${process.env.PORT ?? 3000}`

export default defineConfig({
  cacheDir: '.cache/vite',
  plugins: [vue({ features: { optionsAPI: false }, template: { transformAssetUrls: { includeAbsolute: false } } }), icons({ compiler: 'vue3', scale: 1, ...iconSets }), worker('src/worker.ts'), oldEngines(), eager(), compressed(), firstWeights()],
  resolve: { alias: { '@': folder('src'), '@contract': folder('contract'), '@tests': folder('tests'), 'dayjs': 'dayjs/esm' } },
  css: { postcss: { plugins: [rpx()] } },
  build: {
    target: 'es2022',
    manifest: true,
    // `npm run build` names a folder; servers give out what lies beside it.
    emptyOutDir: false,
    // The editor of formatted texts comes with its page alone.
    chunkSizeWarningLimit: 420,
    rolldownOptions: {
      checks: { pluginTimings: false },
      // The home counts as loaded at the start: what it needs of kit and components comes in one file with the app's own code.
      input: 'index.html',
      output: {
        codeSplitting: {
          // On a slow line each further file costs more than its bytes: what pages share comes in a few.
          groups: [
            ...firstScreens(),
            // Maps are heavy, and few pages have one.
            { name: 'maps', minShareCount: 2, test: /\/src\/(?:kit\/map|components\/plan-map)\/|\/node_modules\/(?:leaflet|gcoord)\// },
            { name: 'kit', minShareCount: 2, test: /\/src\/(?:kit|composables|utils|store)\/|~icons/ },
            // Each other package shares with itself alone.
            { name: id => /\/src\/pages\/(\w+)\//.exec(id)?.[1], minShareCount: 2, test: /\/src\/pages\/\w+\/(?!.*\/map\/)/ },
          ],
        },
      },
      // Of the kit each page loads what it uses: nothing comes with the first screen for being listed beside it.
      treeshake: { moduleSideEffects: [{ test: /\/src\/kit\/(?:\w+\/)?index\.ts$/, sideEffects: false }] },
    },
  },
  server: {
    port: Number(process.env.APP_PORT ?? 5173),
    proxy: {
      ...Object.fromEntries(['/api', '/shop', '/share', '/store', '/pictures'].map(path => [path, server])),
      '/wss': { target: server, ws: true },
    },
  },
  test: {
    // A busy machine takes its time, also for what a test waits for.
    testTimeout: 180_000,
    hookTimeout: 180_000,
    // It may also miss a moment that a person would not: a fault fails twice.
    retry: 1,
    expect: { poll: { timeout: 20_000 } },
    // What a page still waits for when the last test of its file is over finds no browser any more.
    onUnhandledError: ({ message }) => !/^(?:document|window|navigator|location|localStorage) is not defined$/.test(message),
    server: { deps: { inline: ['vant'] } },
    projects: [
      { extends: true, test: { name: 'app', include: ['src/**/*.test.ts'] } },
      // Files that follow each other in one process share what they import, and its database: the server's code is read a few times and not a hundred.
      { extends: true, test: { name: 'server', include: ['{server,contract,scripts}/**/*.test.ts'], isolate: false } },
    ],
  },
})
