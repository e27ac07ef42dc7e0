/*
 * Checks that `readXml` makes the same record from XML as `asFromStore` makes from the gateway's
 * JSON, and that it gives undefined for text that isn't well-formed.
 */
import { expect, test } from 'vitest'
import { asFromStore } from '../adapters/base'
import { readXml } from './read-xml'

test('the same reply from the store’s server and from the gateway gives the same record', () => {
  const fromStore = readXml(`<?xml version="1.0"?>
    <e:Envelope xmlns:e="urn:e">
      <e:Header/>
      <e:Body>
        <n:bins xmlns:n="urn:n">
          <bin><aisle> 007 </aisle><isOpen>true</isOpen></bin>
          <bin><aisle>A&amp;B <![CDATA[<1>]]></aisle><rack/></bin>
          <lone><qty>32</qty></lone>
          <sparse/><sparse>2</sparse><sparse></sparse>
          <constructor>x</constructor>
          <margin/>
        </n:bins>
      </e:Body>
    </e:Envelope>`)
  // The three `sparse` elements show how repeats merge: the empty first one leaves undefined, "2"
  // replaces that, and the empty last one is skipped, so no list arises. Two filled `bin` elements
  // do become a list.
  const bins = {
    bin: [{ aisle: '007', isOpen: 'true' }, { aisle: 'A&B <1>' }],
    lone: { qty: '32' },
    sparse: '2',
    constructor: 'x',
    margin: undefined,
  }
  expect(fromStore).toEqual({ Body: { bins } })
  // `toEqual` treats a key with the value undefined like a missing one, so the presence of the
  // empty element needs its own check.
  expect('margin' in fromStore!.Body.bins).toBe(true)
  expect(
    asFromStore({
      bins: {
        bin: [
          { aisle: '007 ', isOpen: true },
          { aisle: 'A&B <1>', rack: null },
        ],
        lone: [{ qty: 32 }],
        sparse: ['', 2, null],
        constructor: 'x',
        margin: {},
      },
    }),
  ).toEqual({ bins })
})

// The last row is well-formed but too deep: parsing stops at the 302nd opening tag, when more than
// 300 parents are on the stack.
test.each([
  ['nothing', ''],
  ['half a reply', '<a><b>1</b>'],
  ['elements that cross', '<a><b></a></b>'],
  ['an undeclared prefix', '<n:a>1</n:a>'],
  ['an unknown entity', '<a>&nbsp;</a>'],
  ['a second answer behind the first', '<a/><a/>'],
  ['a web page', '<!doctype html><html><meta charset="utf-8"><body>Sign in</body></html>'],
  ['JSON', '{"a":1}'],
  ['a reply that is nested without end', '<a>'.repeat(100_000) + '</a>'.repeat(100_000)],
])('not valid XML: %s', (_, text) => {
  expect(readXml(text)).toBeUndefined()
})
