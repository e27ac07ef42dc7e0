/*
 * Describes requests in a short notation and reads XML or JSON by that description into plain
 * fields. `readShape` turns the notation into a tree, which both readers walk recursively. The XML
 * reader insists on order and namespaces, the JSON reader on neither, but both refuse names that
 * the shape lacks. Both store their values through `keep`, so the rules for missing and repeated
 * elements are the same.
 */
import { Refusal } from '../types.ts'
import type { XmlElement } from './xml.ts'

/**
 * The shape of a request, written like "getBinListRequest(input bin(SGLN? aisle?) allDept)". The elements stand in
 * their order. "?" follows an optional element, "*" one that may be repeated.
 */
interface Shape {
  name: string
  isOptional: boolean
  isList: boolean
  /**
   * Absent for an element that holds a text. If present, both readers go down into it.
   */
  children?: Shape[]
}

/** A request's fields by name. Values are texts, records, or lists where the shape has "*". */
export type Fields = Record<string, any>

/**
 * The content of an `input` or `coreInput` that is written without brackets. Neither name may
 * stand bare in this text, or `readShape` would call itself without end.
 */
const INPUT = 'userId languageCode store(site country) domain? deviceId?'

export function readShape(text: string): Shape[] {
  // Splits "bin(SGLN? aisle*)" into the words bin, (, SGLN, ?, aisle, * and ). Spaces only
  // separate names.
  const words = text.match(/[\w.-]+|[()?*]/g) ?? []
  // Reads the shapes up to a closing bracket and leaves that bracket to the caller. All levels
  // take their words from the same list, so each goes on where the inner one stopped.
  const level = (): Shape[] => {
    const shapes: Shape[] = []
    while (words.length && words[0] !== ')') {
      const shape: Shape = { name: words.shift()!, isOptional: false, isList: false }
      if (words[0] === '(') {
        words.shift()
        shape.children = level()
        words.shift()
      } else if (shape.name === 'input' || shape.name === 'coreInput') {
        shape.children = readShape(INPUT)
      }
      // `shift` removes the sign and its text makes the flag true. "?" has to stand before "*": in
      // the other order it would be read as the next name.
      if (words[0] === '?') shape.isOptional = !!words.shift()
      if (words[0] === '*') shape.isList = !!words.shift()
      shapes.push(shape)
    }
    return shapes
  }
  return level()
}

/** Reads elements, which must be in the order of the shape. `namespaceOf` returns the namespace of a child. */
export function fieldsOfXml(
  parent: XmlElement,
  shapes: readonly Shape[],
  namespaceOf: (parent: string, name: string) => string,
): Fields {
  const fields: Fields = {}
  // A copy, because the loop takes elements away and the parsed tree should stay whole.
  const waiting = [...parent.children]
  for (const shape of shapes) {
    const namespace = namespaceOf(parent.name, shape.name)
    const found: XmlElement[] = []
    // Without "*" just one element is taken. A second one stays in the list, as does one out of
    // order, and is refused by a later check.
    while (waiting[0]?.name === shape.name && (shape.isList || !found.length)) found.push(waiting.shift()!)
    for (const element of found) {
      if (element.namespace !== namespace)
        throw new Refusal(
          `${element.name} in ${parent.name} belongs to the namespace "${namespace}", not "${element.namespace}"`,
        )
    }
    const values = found.map((element) => {
      if (shape.children) return fieldsOfXml(element, shape.children, namespaceOf)
      if (element.children.length) throw new Refusal(`${element.name} holds a text, not elements`)
      return element.text
    })
    keep(fields, shape, values, parent.name)
  }
  if (waiting.length) throw new Refusal(`${parent.name} may not hold ${waiting[0]!.name} there`)
  return fields
}

/** Reads JSON, where the order doesn't matter. */
export function fieldsOfJson(record: unknown, shapes: readonly Shape[], parent: string): Fields {
  if (typeof record !== 'object' || record === null || Array.isArray(record))
    throw new Refusal(`${parent} must be a record`)
  const unknown = Object.keys(record).find((name) => !shapes.some((shape) => shape.name === name))
  if (unknown) throw new Refusal(`${parent} may not hold ${unknown}`)
  const fields: Fields = {}
  for (const shape of shapes) {
    const value = (record as Fields)[shape.name]
    if (Array.isArray(value) && !shape.isList) throw new Refusal(`${shape.name} is no list`)
    // Makes a list of every case: a missing member gives none, a single value one, and an array
    // its own members.
    const given = value === undefined ? [] : [value].flat()
    const values = given.map((one) => {
      if (shape.children) return fieldsOfJson(one, shape.children, shape.name)
      // This also refuses null, whose type is "object". Numbers and booleans pass and become
      // texts, as in XML: 5 is read as "5".
      if (typeof one === 'object') throw new Refusal(`${shape.name} holds a value, not a record`)
      return String(one)
    })
    keep(fields, shape, values, parent)
  }
  return fields
}

/**
 * A list is always set, if need be as an empty one, so that answers can go through it without a
 * check. A missing optional element leaves no member at all.
 */
function keep(fields: Fields, { name, isOptional, isList }: Shape, values: unknown[], parent: string) {
  if (!values.length && !isOptional && !isList) throw new Refusal(`${parent} lacks ${name}`)
  if (isList) fields[name] = values
  else if (values.length) fields[name] = values[0]
}
