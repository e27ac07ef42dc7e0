/*
 * Names the markdown, correction and waste states up front and defers importing what is behind
 * them until `load` is called.
 */
import type { FeatureModule } from '@/ORU_Mobile/core/features'

export default {
  states: [
    'vesk-single-markdown',
    'vesk-item-scanner',
    'vesk-printer-setup',
    'vesk-get-price',
    'vesk-reprint-last-label',
    'vesk-markdown-correction',
    'vesk-markdown-correction-scanner',
    'vesk-waste-entry-scan',
    'vesk-waste-item-entry',
    'vesk-markdown-zero',
    'vesk-multiple-scan-item',
  ],
  load: () => import('./vesk.states'),
} satisfies FeatureModule
