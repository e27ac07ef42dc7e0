/*
 * Maps the names of the markdown screens to their addresses, says which live objects a screen
 * receives, and loads the screens on demand. The names must match those defined in vesk.states.ts,
 * which registers them as it is imported.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type { Reprint } from './services/print-label'
import type { MarkdownItem, Markdown, MarkdownOfUnits } from './services/vesk-markdown-item.service'

/**
 * `as const` keeps the names and addresses as literal types, which `typeof places` below hands on
 * to `Features`.
 */
const places = {
  'vesk-single-markdown': ['/vesk-single-markdown', live<{ item: MarkdownItem }>('item')],
  'vesk-item-scanner': '/vesk-item-scanner',
  'vesk-printer-setup': [
    '/vesk-printer-setup',
    live<{ markdown: Markdown; reprint: Reprint }>('markdown', 'reprint'),
  ],
  'vesk-get-price': ['/vesk-get-price', live<{ markdown: Markdown }>('markdown')],
  'vesk-reprint-last-label': '/vesk-reprint-last-label',
  'vesk-markdown-correction': ['/vesk-markdown-correction', live<{ item: MarkdownItem }>('item')],
  'vesk-markdown-correction-scanner': '/vesk-markdown-correction-scanner',
  'vesk-waste-entry-scan': '/vesk-waste-entry-scan',
  'vesk-waste-item-entry': ['/vesk-waste-item-entry', live<{ item: MarkdownItem }>('item')],
  'vesk-markdown-zero': '/vesk-markdown-zero',
  'vesk-multiple-scan-item': ['/vesk-multiple-scan-item', live<{ markdown: MarkdownOfUnits }>('markdown')],
} as const

export default { places, load: () => import('./vesk.states') } satisfies FeatureModule

declare module '@/core/screens/place' {
  interface Features {
    vesk: typeof places
  }
}
