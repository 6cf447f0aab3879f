import antfu from '@antfu/eslint-config'

/** Arrows point one way: pages → components → utils/core, store → kit. Later rules replace earlier ones for the same file. */
function mayNotImport(files, ...groups) {
  return { files, ignores: ['**/*.test.ts'], rules: { 'no-restricted-imports': ['error', { patterns: groups.map(group => ({ group: [group] })) }] } }
}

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
  mayNotImport(['src/kit/**'], '**/server/**', '@/{pages,components,utils,store}/**', '@contract/**'),
  mayNotImport(['src/{utils,store}/**'], '**/server/**', '@/{pages,components}/**'),
  mayNotImport(['src/components/**'], '**/server/**', '@/pages/**'),
  // A page's package is closed: what two of them need stands in components or composables.
  ...[1, 2, 3, 4, 5, 6].map(depth => ({
    files: [`src/pages/*${'/*'.repeat(depth)}`],
    ignores: ['**/*.test.ts'],
    rules: { 'no-restricted-imports': ['error', { patterns: [{ group: ['**/server/**', '@/pages/**'] }, { regex: `^(\\.\\./){${depth}}` }] }] },
  })),
  mayNotImport(['server/**'], '@/**', '**/src/**'),
  // SQL and tables are the data modules' own.
  mayNotImport(['server/calls/**'], '@/**', '**/src/**', 'drizzle-orm', 'drizzle-orm/**', '**/schema/**'),
  mayNotImport(['contract/**'], '@/**', '**/src/**', '**/server/**'),
)
