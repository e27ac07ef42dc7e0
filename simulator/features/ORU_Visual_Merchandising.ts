/**
 * Adds one flag to the store's features, and no records.
 */
export const flags = ['@UA-VIS-MER']
