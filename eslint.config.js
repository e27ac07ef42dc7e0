import prettier from 'eslint-config-prettier/flat'
import vue from 'eslint-plugin-vue'
import globals from 'globals'
import typescript from 'typescript-eslint'
import { floorStyles, missingGlobals, missingSyntax, styleSheetParser } from './scripts/floor-rule.mjs'

const scripts = ['**/*.{js,mjs,ts,vue}']
const floor = { rules: { styles: floorStyles } }

/** `kit/kv-footer.vue` is KvFooter wherever it is used. A screen's page is named in the one file that lists it. */
const namedAsFile = {
  create: (context) => ({
    'ImportDeclaration[source.value=/\\.vue$/] > ImportDefaultSpecifier'(node) {
      const name = node.local.name
      const file = node.parent.source.value.replace(/.*\/|\.vue$/g, '')
      const isSame = name.toLowerCase() === file.replace(/[-_]/g, '').toLowerCase()
      if (!isSame && !name.endsWith('Page'))
        context.report({ node, message: `${name} is the component of ${file}.vue: name it so` })
    },
  }),
}
const components = { rules: { 'named-as-file': namedAsFile } }

/** What each room of `src/` must not import: the rooms above it, and a feature no other feature. */
const above = {
  core: 'back-end|kit|shared|features|shell',
  'back-end': 'kit|shared|features|shell',
  kit: 'shared|features|shell',
  shared: 'features|shell',
  features: 'features|ORU_\\w+|shell',
  shell: 'features',
}

const rooms = Object.entries(above).map(([room, others]) => {
  const regex = `^(@|\\.\\.(/\\.\\.)*)/(${others})/`
  const message = `${room}/ imports only from the rooms below it, and no feature another one: move down what both need.`
  // What is imported on first use is syntax to the linter.
  const onFirstUse = { selector: `ImportExpression[source.value=/${regex.replaceAll('/', '\\/')}/]`, message }
  return {
    files: [`src/${room}/**/*.{ts,vue}`],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-imports': ['error', { patterns: [{ regex, message }] }],
      'no-restricted-syntax': ['error', ...missingSyntax, onFirstUse],
    },
  }
})

export default typescript.config(
  { ignores: ['dist', 'test-results'] },
  {
    files: scripts,
    extends: [typescript.configs.recommended, vue.configs['flat/recommended'], prettier],
    languageOptions: { globals: globals.node, parserOptions: { parser: typescript.parser } },
    rules: {
      '@typescript-eslint/no-explicit-any': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      // A page binds its inputs to the view model that it is given.
      'vue/no-mutating-props': 'off',
      // What all screens share stands in style/app.css.
      'vue/enforce-style-attribute': ['error', { allow: ['scoped'] }],
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts', 'src/test-*.ts', 'src/unanswered/*', 'src/colleagues/*'],
    rules: {
      'no-restricted-globals': ['error', ...missingGlobals],
      'no-restricted-syntax': ['error', ...missingSyntax],
    },
  },
  {
    files: ['src/**/*.vue'],
    ignores: ['src/kit/kv-footer.vue'],
    rules: {
      'vue/no-restricted-html-elements': [
        'error',
        { element: 'footer', message: 'KvFooter is the bar at the foot of a screen.' },
      ],
    },
  },
  ...rooms,
  { files: ['src/**/*.{ts,vue}'], plugins: { components }, rules: { 'components/named-as-file': 'error' } },
  // It shows the app's own drawings.
  { files: ['src/core/style/icon.vue'], rules: { 'vue/no-v-html': 'off' } },
  { files: ['src/**/*.vue'], plugins: { floor }, rules: { 'floor/styles': 'error' } },
  {
    files: ['src/**/*.css'],
    plugins: { floor },
    languageOptions: { parser: styleSheetParser },
    rules: { 'floor/styles': 'error' },
  },
)
