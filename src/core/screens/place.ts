import type { TextFiles } from '../text'

/**
 * Every screen of the app, by feature: its name, and its address with the parameters that the address carries, after
 * "?". A list adds the records that are handed over `live`. Each feature merges its own into this interface, in its
 * file `<feature>.module.ts`, and the compiler then knows who opens which screen with what.
 */
export interface Features {
  /** It has no feature: the app starts with it. */
  start: { landingPage: '/landingPage' }
}

/** What the app knows of a feature before it arrives. */
export interface FeatureModule {
  places: Readonly<Record<string, AnyPlace>>
  /** Fetches the states file, which registers the screens and hands over the texts. */
  load: () => Promise<{ texts?: TextFiles }>
}

/** Names what a screen is handed live, every record of it once. */
export const live = <Records extends object>(...names: EachOf<Extract<keyof Records, string>>) =>
  names as unknown as Live<Records>

export type AnyPlace = string | readonly [url: string, live: Live<any>]

export type PlaceName = Extract<keyof Places, string>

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

/** The names, with the type of what they stand for. */
type Live<Records> = readonly string[] & { readonly records?: Records }
/** In any order. */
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
/** An empty record type would take anything. */
type NothingElse<Name extends PlaceName> = [AddressParam<Name> | LiveParam<Name>] extends [never]
  ? Record<string, never>
  : unknown
