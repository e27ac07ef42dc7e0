/** Appends a value in Avro's binary form to `bytes`. */
export type Avro<T> = (value: T, bytes: number[]) => void

export function encode<T>(type: Avro<T>, value: T): number[] {
  const bytes: number[] = []
  type(value, bytes)
  return bytes
}

/**
 * Each byte holds seven bits. The lowest bit of the number is its sign, so that small negative numbers take few
 * bytes, too.
 */
export const long: Avro<number> = (value, bytes) => {
  if (!Number.isSafeInteger(value)) throw new TypeError(`${value} is no whole number`)
  let rest = value < 0 ? -2 * value - 1 : 2 * value
  for (; rest > 127; rest = Math.floor(rest / 128)) bytes.push((rest % 128) + 128)
  bytes.push(rest)
}
export const int = long

export const double: Avro<number> = (value, bytes) =>
  void bytes.push(...new Uint8Array(Float64Array.of(value).buffer))

export const boolean: Avro<boolean> = (value, bytes) => void bytes.push(value ? 1 : 0)

export const string: Avro<string> = (value, bytes) => {
  if (typeof value !== 'string') throw new TypeError(`${value} is no text`)
  const letters = new TextEncoder().encode(value)
  long(letters.length, bytes)
  bytes.push(...letters)
}

export const oneOf =
  <Name extends string>(...names: Name[]): Avro<Name> =>
  (value, bytes) => {
    if (!names.includes(value)) throw new TypeError(`${value} is none of ${names.join(', ')}`)
    long(names.indexOf(value), bytes)
  }

export const array =
  <T>(type: Avro<T>): Avro<readonly T[]> =>
  (values, bytes) => {
    if (values.length) long(values.length, bytes)
    for (const value of values) type(value, bytes)
    long(0, bytes)
  }

/** A union of null and this type, in this order. */
export const nullable =
  <T>(type: Avro<T>): Avro<T | null | undefined> =>
  (value, bytes) => {
    long(value == null ? 0 : 1, bytes)
    if (value != null) type(value, bytes)
  }

/** A field with a default value. */
export const or =
  <T>(type: Avro<T>, otherwise: NoInfer<T>): Avro<T | undefined> =>
  (value = otherwise, bytes) =>
    type(value, bytes)

type Fields = Record<string, Avro<any>>
type ValueOf<Type> = Type extends Avro<infer T> ? T : never
type MayLack<Type> = undefined extends ValueOf<Type> ? true : false
type RecordOf<F extends Fields> = {
  [Name in keyof F as MayLack<F[Name]> extends true ? never : Name]: ValueOf<F[Name]>
} & { [Name in keyof F as MayLack<F[Name]> extends true ? Name : never]?: ValueOf<F[Name]> }

/** Fields are written in the order of this list. */
export const record =
  <F extends Fields>(fields: F): Avro<RecordOf<F>> =>
  (value, bytes) => {
    for (const name in fields) fields[name]!((value as Record<string, unknown>)[name], bytes)
  }
