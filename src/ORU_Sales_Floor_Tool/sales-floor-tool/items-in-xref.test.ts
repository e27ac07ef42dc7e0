import { expect, test, vi } from 'vitest'
import type { Vm } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { useLanguage } from '@/ORU_Mobile/core/text'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { simulatedBackEnd } from '../../../simulator/in-process'
import type { ItemsInXRefController } from './items-in-xref.controller'
import './sales-floor-tool.module'

test('rows whose details an opened item cancelled ask again once the list is back, failed ones do not', async () => {
  const { store, user: associate, requests, spoilNext } = simulatedBackEnd()
  Object.assign(user.getUser(), associate)
  await useLanguage('en')
  const { itemNbr } = store.items.find((item) => item.isInCrossReferenceChain)!
  await screens.go('items-in-xref', { itemNbr })
  const list = [...screens.alive].find(screens.isFront)!.screens[0]!.vm as Vm<typeof ItemsInXRefController>
  spoilNext({ status: 500 })
  for (let row = 2; row <= 10; row++) spoilNext('silence')
  const asked = () => requests.filter(({ url }) => url.endsWith('getOruItemInfoForUpc')).length
  await vi.waitFor(() => expect(asked()).toBe(10))

  await list.lookUpItem(list.xrefList[1]!)
  await vi.waitFor(() => expect(asked()).toBe(11))
  await screens.back()
  await vi.waitFor(() => expect(list.xrefList.filter(({ price }) => price)).toHaveLength(9))
  expect(list.xrefList[0]!.price).toBeUndefined()
  expect(asked()).toBe(20)
})
