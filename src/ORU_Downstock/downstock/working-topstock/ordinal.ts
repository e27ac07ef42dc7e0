const endings: Record<number, string> = { 1: 'st', 2: 'nd', 3: 'rd' }

/** 1st, 2nd, 3rd, 4th, 11th, 21st. */
export function formatWithNth(number: number) {
  const isTeen = Math.floor((number % 100) / 10) === 1
  return `${number}${(!isTeen && endings[number % 10]) || 'th'}`
}
