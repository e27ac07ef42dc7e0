/*
 * Answers REST requests about audits, precounts and label printing. Precounts are kept in two
 * ways: as a plain list of locations, and as records with a status that precountAt finds. A
 * deletion with islegacy takes the location off the list, while one without it only marks the
 * record.
 */
import { Refusal } from '../../types.ts'
import { precountAt } from '../known.ts'
import { restOperation } from '../operation.ts'

export const operations = [
  restOperation({
    domain: 'InvAudit.RestServices',
    method: 'GET',
    path: '/audits',
    // A single audit is sent as a bare object; none or several are sent as a list.
    answer: (_, { audits }) => ({ audit: audits.length === 1 ? audits[0] : audits }),
  }),

  restOperation({
    domain: 'InvAudit.RestServices',
    method: 'GET',
    path: '/precount/status/:fixtureType',
    answer: ({ location }, { precounts }) => ({
      precountCompletionStatus: [{ code: precounts.includes(location) ? '002' : '001' }],
    }),
  }),

  restOperation({
    domain: 'InvAudit.RestServices',
    method: 'PUT',
    path: '/precount/taskdelete/:fixtureType',
    answer({ islegacy, ...precount }, store) {
      const { location } = precount
      if (!islegacy) precountAt(store, precount).status = 'DELETED'
      else if (!store.precounts.includes(location)) throw new Refusal(`${location} has no precount`, 404)
      else store.precounts = store.precounts.filter((sgln) => sgln !== location)
    },
  }),

  restOperation({
    domain: 'InvAudit.PrintServices',
    method: 'POST',
    path: '',
    answer({ printRequest }) {
      const isGeneric = ['DNI', 'MULTI_SKU', 'T_TAG'].includes(printRequest?.printLabelType)
      // Reports the first gap in the order of the lists, so a missing printRequest is reported as
      // a missing printerName. Falsy values such as 0 count as missing too.
      const missing = [...everyLabel, ...(isGeneric ? [] : countLabel)].find((name) => !printRequest?.[name])
      if (missing) throw new Refusal(`A print request needs ${missing}`)
      return 'SUCCESS'
    },
  }),
]

const everyLabel = [
  'printerName',
  'site',
  'country',
  'userId',
  'timestamp',
  'printQuantity',
  'printLabelType',
]
const countLabel = ['location', 'scanSequence', 'fixtureType', 'barcode']
