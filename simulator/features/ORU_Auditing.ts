/**
 * Exports just the feature's flag; it defines no operations.
 */
export const flags = ['@UA-AUDIT']
