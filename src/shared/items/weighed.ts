interface Indicators {
  isVariableWeight?: string
  fractionalOnHandInd?: string
}

/** Whether an item is counted by weight, with two decimals. All others are counted in pieces. */
export const isWeighed = (indicators?: Indicators): boolean =>
  indicators?.isVariableWeight === 'true' || indicators?.fractionalOnHandInd === 'true'
