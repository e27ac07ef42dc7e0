interface Errors {
  errorValue: number
}

/** The highest errors first, cents aside; of equal ones the higher number. */
export const worstFirst =
  <Row extends Errors>(numberOf: (row: Row) => number | string) =>
  (one: Row, other: Row) =>
    Math.trunc(other.errorValue) - Math.trunc(one.errorValue) ||
    Number(numberOf(other)) - Number(numberOf(one)) ||
    0
