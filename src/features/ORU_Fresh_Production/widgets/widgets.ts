/**
 * All widgets for pages of fresh departments, in one place. Some are the app's general ones. Our screens import each
 * widget from its own file, and none uses `KvDivider` or `KvSubheader`.
 */
export { default as ItemInfoHeader } from '@/shared/items/item-info-header/oru-item-info-header.vue'
export { default as ItemLocationCard } from '@/shared/items/item-location-card/oru-item-location-card.vue'
export { default as KvInfoCard } from '@/shared/items/info-card/info-card.vue'
export { default as KvQtyInput } from '@/kit/quantity/oru-qty-input.vue'
export { default as KvDetailsFooter } from './kv-details-footer.vue'
export { default as KvDivider } from './kv-divider.vue'
export { default as KvDropdown } from './kv-dropdown.vue'
export { default as KvItem } from './kv-item.vue'
export { default as KvSubheader } from './kv-subheader.vue'
export { default as NavigationItem } from './navigation-item.vue'
