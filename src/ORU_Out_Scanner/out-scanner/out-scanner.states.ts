import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'

routerHelper.configureStates([])

export const texts = import.meta.glob('../translate/*/locale-*.json')
