import type { TextFiles } from '../text'

/**
 * All screens of the app, by feature. Each screen has a name and an address, which lists its parameters after "?".
 * A screen that is also given `live` records has a list of its address and these records. Each feature merges its
 * screens into this interface, in its file `<feature>.module.ts`. So the compiler can check the parameters of a screen.
 */
export interface Features {
  /** The landing page belongs to no feature, because the app starts with it. */
  start: { landingPage: '/landingPage' }
}

/** What the app knows about a feature before the feature is loaded. */
export interface FeatureModule {
  places: Readonly<Record<string, AnyPlace>>
  /** Loads the states file, which registers the screens and exports the texts. */
  load: () => Promise<{ texts?: TextFiles }>
}

/** Lists the records that a screen is given as live objects. Every field of `Records` must be named once. */
export const live = <Records extends object>(...names: EachOf<Extract<keyof Records, string>>) =>
  names as unknown as Live<Records>

export type AnyPlace = string | readonly [url: string, live: Live<any>]

export type PlaceName = Extract<keyof Places, string>

/** The parameters that a screen gets: texts from its address, and live records. Any of them may be missing. */
export type ParamsOf<Name extends PlaceName> = {
  [param in AddressParam<Name>]?: string
} & { [param in LiveParam<Name>]?: Records<Name>[param] | null }

/** The parameters for opening a screen. Values in the address become texts, and a list becomes a text with commas. */
export type Given<Name extends PlaceName> = Name extends PlaceName
  ? { [param in AddressParam<Name>]?: Writable | readonly Writable[] } & {
      [param in LiveParam<Name>]?: Records<Name>[param] | null
    } & NothingElse<Name>
  : never

/** The name of a parameter in the address of a screen. */
export type AddressParam<Name extends PlaceName = PlaceName> = Name extends PlaceName
  ? InAddress<Address<Name>>
  : never

/** The names of live records, together with the types of these records. */
type Live<Records> = readonly string[] & { readonly records?: Records }
/** A list that has every name once, in any order. */
type EachOf<Name, Next = Name> = [Name] extends [never]
  ? []
  : Next extends Name
    ? [Next, ...EachOf<Exclude<Name, Next>>]
    : never

type Places = Joined<Features[keyof Features]>
type Joined<Union> = (Union extends unknown ? (one: Union) => void : never) extends (all: infer All) => void
  ? All
  : never
type Address<Name extends PlaceName> = Places[Name] extends readonly [infer Url extends string, unknown]
  ? Url
  : Extract<Places[Name], string>
type LiveParam<Name extends PlaceName> = Extract<keyof Records<Name>, string>
type Records<Name extends PlaceName> = Places[Name] extends readonly [string, Live<infer Records>]
  ? Records
  : unknown

type Writable = string | number | boolean | null | undefined
type InAddress<Url> = Url extends `${string}?${infer Query}`
  ? Split<Query>
  : Url extends `${string}/:${infer Param}`
    ? Param
    : never
type Split<Query> = Query extends `${infer Param}&${infer Rest}` ? Param | Split<Rest> : Query
/** For a screen without parameters: an empty object type alone would accept any parameter. */
type NothingElse<Name extends PlaceName> = [AddressParam<Name> | LiveParam<Name>] extends [never]
  ? Record<string, never>
  : unknown
