import prettier from 'eslint-config-prettier/flat'
import vue from 'eslint-plugin-vue'
import globals from 'globals'
import typescript from 'typescript-eslint'
import { floorStyles, missingGlobals, missingSyntax, styleSheetParser } from './scripts/floor-rule.mjs'

const scripts = ['**/*.{js,mjs,ts,vue}']
const floor = { rules: { styles: floorStyles } }

/**
 * A component is imported under the name of its file: `kit/kv-footer.vue` as KvFooter. A page of a screen may have
 * another name that ends in "Page".
 */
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

/**
 * The folders that the files of each folder in `src/` must not import. Features must not import each other either.
 */
const above = {
  core: 'back-end|kit|shared|features|shell',
  'back-end': 'kit|shared|features|shell',
  kit: 'shared|features|shell',
  shared: 'features|shell',
  features: 'features|ORU_\\w+|shell',
  shell: 'features',
}

/** Only `core/device` calls the device, because any of these may be missing, refuse or throw. */
const ofDevice = ['navigator', 'localStorage', 'sessionStorage']
const onWindow = [
  ...ofDevice,
  ...['open', 'screen', 'nativeContainer', 'kvSSO', 'kvBarcodeScanner', 'showKeyboard', 'hideKeyboard'],
]
const message = 'Call the device through src/core/device, where it may fail.'
const throughDevice = {
  files: ['src/**/*.{ts,vue}'],
  ignores: ['**/*.test.ts', 'src/tests/**', 'src/core/device/*'],
  rules: {
    'no-restricted-globals': ['error', ...missingGlobals, ...ofDevice.map((name) => ({ name, message }))],
    'no-restricted-properties': [
      'error',
      ...onWindow.map((property) => ({ object: 'window', property, message })),
    ],
  },
}

const rooms = Object.entries(above).map(([room, others]) => {
  const regex = `^(@|\\.\\.(/\\.\\.)*)/(${others})/`
  const message = `${room}/ imports only from the rooms below it, and no feature another one: move down what both need.`
  // For `import()`, the linter needs a rule of its own.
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
      // Pages bind their inputs to the view model, which is a prop.
      'vue/no-mutating-props': 'off',
      // Styles that all screens share are in core/style/app.css.
      'vue/enforce-style-attribute': ['error', { allow: ['scoped'] }],
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts', 'src/tests/**'],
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
  throughDevice,
  { files: ['src/**/*.{ts,vue}'], plugins: { components }, rules: { 'components/named-as-file': 'error' } },
  // This component only shows the app's own drawings, which are safe.
  { files: ['src/core/style/icon.vue'], rules: { 'vue/no-v-html': 'off' } },
  { files: ['src/**/*.vue'], plugins: { floor }, rules: { 'floor/styles': 'error' } },
  {
    files: ['src/**/*.css'],
    plugins: { floor },
    languageOptions: { parser: styleSheetParser },
    rules: { 'floor/styles': 'error' },
  },
)
