/*
 * Answers a request for exceptions by adding picks to the store. The item in the request only
 * serves to name a department: picks go to the items of that department, or to those of the whole
 * store if the request asks for division exceptions. The handler returns nothing, so its effect
 * lies in the picks alone.
 */
import { roomOnShelf } from '../../store/item.ts'
import { itemOf } from '../known.ts'
import { storeOperation } from '../operation.ts'
import { addPick } from './picking.ts'

export const operations = [
  storeOperation({
    path: '/storemgmttools/oruExceptionsOnDemand',
    toldBy: 'departmentExceptions',
    account: 'storeManagement',
    service: 'OruExceptionsOnDemand',
    action:
      '/StoreSystems/StoreServices/wsdl/OruExceptionsOnDemand/1.0/soap11/OruExceptionsOnDemand/OruExceptionsOnDemand',
    request:
      'oruExceptionsOnDemandRequest(input Item(number) OruExceptionsOnDemandInput(departmentExceptions categoryExceptions featureOnlyExceptions divisionExceptions exceptionType))',
    qualified: ['Item', 'OruExceptionsOnDemandInput'],
    gateway: ['ORU', '/oruExceptionsOnDemand'],
    /** Creates a pick for every item that the backroom has and the shelf has room for. */
    answer({ Item, OruExceptionsOnDemandInput: wanted }, store) {
      const { acctDeptNbr } = itemOf(store, Item.number)
      for (const item of store.items) {
        const isMeant = wanted.divisionExceptions === 'true' || item.acctDeptNbr === acctDeptNbr
        // The smaller limit wins: with 12 in the backroom and room for 5, the pick is for 5. An
        // item that already has a pending pick quantity is passed over.
        const quantity = Math.min(item.backroomQty, roomOnShelf(item))
        if (isMeant && quantity > 0 && !item.pendingPickQty) addPick(store, item, quantity)
      }
    },
  }),
]
