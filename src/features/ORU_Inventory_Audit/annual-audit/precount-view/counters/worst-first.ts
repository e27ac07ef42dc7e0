interface Errors {
  errorValue: number
}

/** Sorts the highest errors first, ignoring cents. Equal errors are sorted by number, the higher one first. */
export const worstFirst =
  <Row extends Errors>(numberOf: (row: Row) => number | string) =>
  (one: Row, other: Row) =>
    Math.trunc(other.errorValue) - Math.trunc(one.errorValue) ||
    Number(numberOf(other)) - Number(numberOf(one)) ||
    0
