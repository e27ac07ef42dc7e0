/*
 * Serves the findings of shelf scans, grouped by department and aisle, along with departments,
 * item places and pictures, and records what became of a finding. All but the section image are
 * built by the local `operation`, which adds the key header and the site to the path and turns
 * away requests for another store before the actual answer runs. A posted result is matched to a
 * stored finding by session and position, and its status is changed in place.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Store } from '../../store.ts'
import { findItem, withCheckDigit } from '../../store/item.ts'
import { openFindings, type ShelfFinding } from '../../store/shelf-scans.ts'
import { Refusal } from '../../types.ts'
import { Failure, restOperation, storeOperation, type Operation } from '../operation.ts'
import { settings } from '../settings.ts'
import type { Fields } from '../shape.ts'

/**
 * Resolved from this module's own folder, so the working directory of the process does not matter.
 */
const pictures = join(import.meta.dirname, '../../store/pictures')

/** The service knows the app by its key alone. */
const operation = (
  method: 'GET' | 'POST',
  path: string,
  answer: (fields: Fields, store: Store) => object | string | void,
  domain: 'Downstock' | 'DownstockImageFailover' = 'Downstock',
): Operation =>
  restOperation({
    domain,
    takes: 'nothing',
    // A function, so the key is read from the settings when it is called and not when the module
    // loads.
    headers: () => ({ 'kvt-api-key': settings.downstockApiKey, 'kvt-svc-hash': undefined }),
    method,
    path: `store/:site/${path}`,
    answer(fields, store) {
      // Runs ahead of each answer built here, so those answers need not look at the site
      // themselves.
      if (fields.site !== store.site)
        throw new Refusal(`This is store ${store.site}, not ${fields.site}`, 403)
      return answer(fields, store)
    },
  })

export const operations: Operation[] = [
  operation('GET', 'downstock', (_, store) => byDepartment(openFindings(store))),

  operation('GET', 'downstock/department/:deptNbr', ({ deptNbr }, store) =>
    byDepartment(openFindings(store).filter(({ department }) => department === deptNbr)),
  ),

  operation('GET', 'getStoreDepts', (_, { departments }) =>
    departments.map(({ number, description }) => ({ deptNbr: Number(number), deptDesc: description })),
  ),

  operation('GET', 'items', ({ item }, { items }) =>
    (JSON.parse(item) as string[]).flatMap((itemNbr) => {
      // `item` is JSON text such as ["123","456"]. An unknown number adds nothing to the reply,
      // and an item with two places on the sales floor adds two entries. The assertions on `known`
      // hold because the mapping has no element to run on without it.
      const known = findItem(items, itemNbr)
      return (known?.salesFloor ?? []).map(({ zone, aisle, section, modular }) => ({
        upc: withCheckDigit(known!.upc),
        itemNbr,
        zone,
        aisle: Number(aisle),
        section: Number(section),
        itemDesc: known!.description,
        capacity: known!.shelfCapacityQty,
        locationId: modular?.position,
      }))
    }),
  ),

  operation('POST', 'findings/zone/:zone/aisle/:aisle', ({ site: _, zone, aisle, ...posted }, store) => {
    // What remains after the path's own fields are taken out are the posted findings.
    for (const { status, feedback, resolveTime, x, y, section, session } of Object.values(posted)) {
      // The session sits on the stored entry, the position in its nested `finding`. Section, x and
      // y are joined to text on both sides, so a 3 equals a "3".
      const found = store.shelfFindings.find(
        ({ finding, ...one }) =>
          one.session === session &&
          finding.zone === zone &&
          String(finding.aisle) === aisle &&
          [finding.section, finding.x, finding.y].join() === [section, x, y].join(),
      )
      if (!found) throw new Refusal(`Nothing was found at ${x}, ${y} of ${zone}${aisle}-${section}`)
      const why = { CLOSED: undefined, REJECTED: 'NO TOP STOCK FOUND' }
      // Status and feedback must fit together: CLOSED comes without feedback, REJECTED with
      // exactly the text above. Negating `> 0` also refuses a missing time, which a test for `<=
      // 0` would let through.
      if (!(status in why) || why[status as keyof typeof why] !== feedback || !(resolveTime > 0))
        throw new Refusal(`A finding is not ${status} for "${feedback}"`)
      found.status = status
    }
  }),

  storeOperation({
    path: '/mobility/getSectionImage',
    account: 'inventory',
    service: 'getSectionImage',
    request:
      'getSectionImage(coreInput imageData(storeZoneName storeAisleName storeSectionName imageTypeCode))',
    reply: 'getSectionImageResponse',
    answer({ imageData }, { shelfPicturesTaken }) {
      // Without a time at which the pictures were taken there is nothing to show. That same time
      // is later told as the last update.
      if (!shelfPicturesTaken) throw new Failure(404, 'There is no picture')
      return {
        sectionImageDetails: {
          ...imageData,
          sectionImg: picture(imageData.imageTypeCode === '1' ? 'topstock' : 'shelf'),
          lastUpdateTs: localTime(new Date(shelfPicturesTaken)),
        },
      }
    },
  }),

  operation(
    'GET',
    'location/:place/imageDetails',
    ({ place, type, session }, { shelfFindings }) => {
      // A session's finding has two places, and `type` decides which of them is compared and whose
      // timestamp is told.
      const spots = shelfFindings
        .filter((one) => one.session === session)
        .map(({ topstock, finding }) => (type === 'topstock' ? topstock : finding))
      // The place is one text made of three parts: zone A, aisle 12 and section 3 are asked for as
      // "A-12-3".
      const spot = spots.find(({ zone, aisle, section }) => place === `${zone}-${aisle}-${section}`)
      const kind = type === 'topstock' ? 'topstock' : 'shelf'
      // The picture from before gets the start of the epoch as its time, so it sorts ahead of the
      // current one. An unknown place gives an empty list and no failure.
      return spot
        ? [
            { imageId: `${kind}-before`, timestamp: new Date(0).toISOString() },
            { imageId: kind, timestamp: spot.timestamp },
          ]
        : []
    },
    'DownstockImageFailover',
  ),

  operation(
    'GET',
    'imageStream/:imageId',
    ({ imageId, format }) => {
      if (format !== 'base64') throw new Refusal(`A picture comes as base64, not as ${format}`)
      // Only the part before the dash names the file, so "shelf-before" and "shelf" give the same
      // picture.
      return picture(imageId.split('-')[0])
    },
    'DownstockImageFailover',
  ),
]

/** Each aisle's findings under its name, and how many there are. */
function byDepartment(findings: ShelfFinding[]) {
  const answer: Record<string, any> = {}
  // Department and status are taken off the entry; the department lives on as the key it is filed
  // under.
  for (const { department, status: _, ...entry } of findings) {
    const { zone, aisle } = entry.topstock
    // The counter sits beside the aisle lists in one object. Two findings in A12 and one in B3
    // give a `length` of 3, a list of two under A12 and a list of one under B3.
    const aisles = (answer[department] ??= { length: 0 })
    aisles.length++
    ;(aisles[`${zone}${aisle}`] ??= []).push({ ...entry, zone, aisle })
  }
  return answer
}

const picture = (name: 'topstock' | 'shelf') => readFileSync(`${pictures}/${name}.jpg`, 'base64')

/** "2027-01-01 05:00:00", as the store's clocks show it. */
const localTime = (time: Date) => time.toLocaleString('sv-SE')
