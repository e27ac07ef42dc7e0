/// <reference types="vite/client" />

declare module 'virtual:settings' {
  // An import at the top would make this an augmentation instead.
  const settings: import('./settings').Settings
  export default settings
}
