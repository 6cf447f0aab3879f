import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vitest/config'
import { compressed } from './scripts/compressed.ts'
import { rpx } from './scripts/postcss-rpx.ts'
import { worker } from './scripts/worker.ts'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const server = `http://localhost:${process.env.PORT ?? 3000}`

export default defineConfig({
  cacheDir: '.cache/vite',
  plugins: [vue({ template: { transformAssetUrls: { includeAbsolute: false } } }), icons({ compiler: 'vue3', scale: 1 }), worker('src/worker.ts'), compressed()],
  resolve: { alias: { '@': folder('src'), '@contract': folder('contract'), '@tests': folder('tests') } },
  css: { postcss: { plugins: [rpx()] } },
  build: {
    target: 'es2022',
    manifest: true,
    chunkSizeWarningLimit: 400,
    rolldownOptions: {
      checks: { pluginTimings: false },
      // Of the kit each page loads what it uses: nothing comes with the first screen for being listed beside it.
      output: {
        codeSplitting: {
          groups: [
            { name: 'index', tags: ['$initial'] },
            // What several pages share comes in few files: on a slow line each further one costs more than its bytes.
            { name: 'shared', minShareCount: 2, entriesAware: true, entriesAwareMergeThreshold: 16_000 },
          ],
        },
      },
      treeshake: { moduleSideEffects: [{ test: /\/src\/kit\/(?:\w+\/)?index\.ts$/, sideEffects: false }] },
    },
  },
  server: {
    port: Number(process.env.APP_PORT ?? 5173),
    proxy: Object.fromEntries(['/api', '/shop', '/share', '/store', '/pictures'].map(path => [path, server])),
  },
  test: {
    include: ['{src,server,contract,scripts}/**/*.test.ts'],
    testTimeout: 30_000,
    hookTimeout: 60_000,
    server: { deps: { inline: ['vant'] } },
  },
})
