/*
 * Puts together the lint rules: the recommended sets first, then the project's own rules, then the
 * import limits of the source layers, and last the rules for shipped code and the exceptions for
 * tests. Prettier's entry follows the recommended sets, so that it switches off the layout rules
 * they bring. The two helpers at the top only build pieces of configuration: one turns a list of
 * files and pairs of patterns and message into an entry, the other describes calls to functions
 * that are too new. A Vue file's script goes through the TypeScript parser, and the last source
 * rules also need type information from the project.
 */
import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

/** Who may import what; see docs/architecture.md. */
const mayNotImport = (files, ...patterns) => ({
  files,
  rules: { 'no-restricted-imports': ['error', { patterns: patterns.map(([group, message]) => ({ group, message })) }] },
})

/** The build rewrites syntax for older phones, but adds no functions. The type check knows those of ES2023, for Node's sake. */
const tooNew = {
  selector: 'CallExpression > MemberExpression.callee[property.name=/^(findLast|findLastIndex|toReversed|toSorted|toSpliced|with)$/]',
  message: "Newer than ES2022: older phones don't have it, and `src/platform/functions.ts` doesn't add it.",
}

/**
 * Order matters: when two entries give options for the same rule and file, the later ones replace
 * the earlier ones and are not merged. So the import limits name separate folders; if a file
 * matched two of them, only the patterns of the last would hold. The entry for tests has to follow
 * them to switch them off.
 */
export default ts.config(
  { ignores: ['dist', '.cache'] },
  js.configs.recommended,
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  prettier,
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
    rules: {
      'vue/multi-word-component-names': 'off',
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      'vue/no-template-shadow': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      'vue/attributes-order': 'off',
    },
  },
  {
    rules: {
      'no-undef': 'off',
      'no-irregular-whitespace': ['error', { skipTemplates: true }],
      '@typescript-eslint/no-explicit-any': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      'no-restricted-properties': ['error', { property: 'innerHTML', message: 'Texts are shown as texts.' }],
    },
  },
  mayNotImport(
    ['src/*.vue', 'src/html/**', 'src/static/**'],
    [['vant', 'vant/*'], 'Pages take controls from the kit.'],
    [['.*', '@/html/**', '@/*.vue'], 'Pages talk to each other through windows, never by import.'],
  ),
  mayNotImport(
    ['src/features/**'],
    [['vant', 'vant/*'], 'Features take controls from the kit.'],
    [['**/html/**', '@/*.vue'], 'A feature knows no page.'],
  ),
  mayNotImport(['src/kit/**'], [['**/html/**', '**/features/**', '@/*.vue'], 'The kit knows no page and no business.']),
  mayNotImport(['src/logic/**'], [['*.vue', '**/kit', '**/kit/**', '**/features/**', '**/html/**'], 'Logic has no screens.']),
  mayNotImport(
    ['src/platform/**'],
    [['*.vue', '**/logic/**', '**/kit', '**/kit/**', '**/features/**', '**/html/**'], 'The phone layer knows nothing of the business.'],
  ),
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/**/*.test.ts', 'src/testing/**'],
    rules: { 'no-restricted-syntax': ['error', tooNew], 'vue/no-restricted-syntax': ['error', tooNew] },
  },
  {
    // A dropped `await` passes every other check. Whoever doesn't wait on purpose writes `void`.
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/**/*.test.ts', 'src/testing/**'],
    languageOptions: { parserOptions: { project: './tsconfig.json', extraFileExtensions: ['.vue'] } },
    rules: {
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-misused-spread': ['error', { allow: ['string', 'TUser'] }],
    },
  },
  { files: ['src/**/*.test.ts'], rules: { 'no-restricted-imports': 'off', 'no-restricted-properties': 'off' } },
)
