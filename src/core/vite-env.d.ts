/// <reference types="vite/client" />

declare module 'virtual:settings' {
  // Imported inline, since a top-level import would turn this declaration into an augmentation.
  const settings: import('@/core/settings').Settings
  export default settings
}
