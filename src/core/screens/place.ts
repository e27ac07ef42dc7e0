import type { Places } from './places'

export type PlaceName = keyof Places

export type Address<Name extends PlaceName> = Places[Name] extends readonly [infer Url extends string, object]
  ? Url
  : Extract<Places[Name], string>

/** What a screen has been given: texts by its address, and live records. Any of them may be absent. */
export type ParamsOf<Name extends PlaceName> = {
  [param in AddressParam<Name>]?: string
} & { [param in LiveParam<Name>]?: Records<Name>[param] | null }

/** What it can be given. An address makes a text of each value, and of a list a text with commas. */
export type Given<Name extends PlaceName> = Name extends PlaceName
  ? { [param in AddressParam<Name>]?: Writable | readonly Writable[] } & {
      [param in LiveParam<Name>]?: Records<Name>[param] | null
    } & NothingElse<Name>
  : never

/** A parameter that the place's address carries. */
export type AddressParam<Name extends PlaceName = PlaceName> = Name extends PlaceName
  ? InAddress<Address<Name>>
  : never
export type LiveParam<Name extends PlaceName> = Extract<keyof Records<Name>, string>

type Writable = string | number | boolean | null | undefined
type Records<Name extends PlaceName> = Places[Name] extends readonly [string, infer Live] ? Live : unknown
type InAddress<Url> = Url extends `${string}?${infer Query}`
  ? Split<Query>
  : Url extends `${string}/:${infer Param}`
    ? Param
    : never
type Split<Query> = Query extends `${infer Param}&${infer Rest}` ? Param | Split<Rest> : Query
/** An empty record type would take anything. */
type NothingElse<Name extends PlaceName> = [AddressParam<Name> | LiveParam<Name>] extends [never]
  ? Record<string, never>
  : unknown
