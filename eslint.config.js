import antfu from '@antfu/eslint-config'

/** Arrows point one way: pages → components → utils/core, store → kit. */
function mayNotImport(files, ...groups) {
  return { files, rules: { 'no-restricted-imports': ['error', { patterns: groups.map(group => ({ group: [group] })) }] } }
}

export default antfu(
  {
    type: 'app',
    vue: true,
    typescript: true,
    ignores: ['dist', 'data', '.cache', 'server/data/database/migrations', 'server/seed/**/*.json', '**/*.md'],
    rules: {
      'ts/explicit-function-return-type': 'off',
      'node/prefer-global/process': 'off',
      'node/prefer-global/buffer': 'off',
      'style/max-statements-per-line': ['error', { max: 2 }],
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
    },
  },
  mayNotImport(['src/kit/**'], '@/{pages,components,utils,store}/**', '@contract/**'),
  mayNotImport(['src/{utils,store}/**'], '@/{pages,components}/**'),
  mayNotImport(['src/components/**'], '@/pages/**'),
  mayNotImport(['server/**'], '@/**', '**/src/**'),
  mayNotImport(['contract/**'], '@/**', '**/src/**', '**/server/**'),
)
