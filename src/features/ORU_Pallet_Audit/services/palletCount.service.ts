/*
 * Asks the back end which places have pallets to count, and which pallets those are in one place.
 * Both operations pass their fields and an adapter to askForPallets, which builds the request,
 * unwraps the reply and gives the adapter only the element named after the operation.
 */
import {
  callStore,
  datatypes,
  input,
  type WantedDepartments,
  type WrapperOptions,
} from '@/back-end/operation'
import { PalletCountAdapter, type Reply } from './adapters/palletCount-adapter.service'

type WantedPallets = WrapperOptions & WantedDepartments

/** Lists what a club has to count, by place. A club's departments are called categories. */
export const PalletCountServices = {
  // Without department numbers an empty list is sent. The two operations nest their departments
  // differently, so each names its own qualified fields.
  ALGetDeptPalletAuditLoc: ({ user, allDepts, deptNbrs = [] }: WantedPallets) =>
    askForPallets('ALGetDeptPalletAuditLoc', {
      user,
      fields: {
        allDepts: String(allDepts),
        deptList: { departments: deptNbrs.map((deptNbr) => ({ deptNbr })) },
      },
      qualified: ['deptList', 'departments'],
      adapter: PalletCountAdapter.adaptALGetDeptPalletAuditLoc,
    }),

  /** Error 404 means that nothing is left to count in this place. */
  ALGetDeptPalletAuditSummary: ({ user, sgln, allDepts, deptNbrs = [] }: WantedPallets & { sgln: string }) =>
    askForPallets('ALGetDeptPalletAuditSummary', {
      user,
      fields: {
        locationId: sgln,
        allDepts: String(allDepts),
        Depts: deptNbrs.map((deptNbr) => ({ deptNbr })),
      },
      qualified: ['Depts'],
      adapter: PalletCountAdapter.adaptALGetDeptPalletAuditSummary,
    }),
}

interface Question<T> extends WrapperOptions {
  fields: object
  qualified: readonly string[]
  adapter: (reply: Reply) => T
}

const askForPallets = <T>(name: string, { user, fields, qualified, adapter }: Question<T>) =>
  callStore<T>({
    user,
    path: `/backroom/${name}`,
    account: 'backroom',
    gateway: `/${name}`,
    application: 'AL',
    namespace: datatypes(name),
    action: datatypes(name),
    fields: { [name]: { input: input(user, { deviceId: 'smart' }), ...fields } },
    qualified,
    reads: true,
    adapter({ service, ...body }) {
      // The gateway wraps the server's reply in a field called `service`.
      const reply = service ?? body
      // A reply without this element is an error. If the element is there but null, the adapter
      // gets an empty object and decides what that means: the summary's adapter throws, for
      // example.
      const element = `${name}Response`
      if (!(element in reply)) throw new Error(`the reply lacks ${element}`)
      return adapter(reply[element] ?? {})
    },
  })
