/** From this number of price changes on, the screens don't show the exact number. */
export const MANY = 1000

export const roughly = (count: number) => (count >= MANY ? `${MANY}+` : count)
