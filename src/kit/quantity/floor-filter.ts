/** The whole part of a quantity; 0 for what is no number. */
export const floor = (value: unknown) => Math.floor(parseFloat(String(value)) || 0)
