import antfu from '@antfu/eslint-config'

const tests = ['**/*.test.ts']
const forbid = patterns => ({ 'no-restricted-imports': ['error', { patterns }] })

/** Later rules replace earlier ones for the same file. */
const mayNotImport = (files, ...groups) => ({ files, ignores: tests, rules: forbid(groups.map(group => ({ group: [group] }))) })

/** Arrows point one way: pages → components → composables → store, utils → kit. What each folder may not import, by any name. */
const above = {
  'kit': ['@/(pages|components|composables|store|utils)/', '@contract/'],
  '{store,utils}': ['@/(pages|components|composables)/'],
  'composables': ['@/(pages|components)/'],
  'components': ['@/pages/'],
  // A page's package is closed: what two of them need stands in components or composables.
  'pages/*': ['@/pages/'],
}

/** Nobody leaves his folder by a relative path, but for the app's version. */
const arrows = Object.entries(above).flatMap(([folder, names]) => [1, 2, 3, 4, 5, 6].map(depth => ({
  files: [`src/${folder}/${'*/'.repeat(depth - 1)}*`],
  ignores: tests,
  rules: forbid([...names, `(\\.\\./){${depth}}(?!.*package\\.json)`].map(name => ({ regex: `^${name}` }))),
})))

export default antfu(
  {
    type: 'app',
    vue: true,
    typescript: true,
    ignores: ['dist', 'data', '.cache', 'server/data/database/migrations', 'server/seed/**/*.json', 'src/kit/map/outlines', '**/*.md'],
    rules: {
      'ts/explicit-function-return-type': 'off',
      'node/prefer-global/process': 'off',
      'node/prefer-global/buffer': 'off',
      'style/max-statements-per-line': ['error', { max: 2 }],
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
    },
  },
  mayNotImport(['src/**'], '**/server/**'),
  ...arrows,
  mayNotImport(['server/**'], '@/**', '**/src/**'),
  // SQL and tables are the data modules' own.
  mayNotImport(['server/calls/**'], '@/**', '**/src/**', 'drizzle-orm', 'drizzle-orm/**', '**/schema/**'),
  mayNotImport(['contract/**'], '@/**', '**/src/**', '**/server/**'),
)
