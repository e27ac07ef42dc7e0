import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { BackroomToolMainController } from './backroom-tool-main.controller'
import MainPage from './backroom-tool-main.vue'
import { BackroomToolStartController } from './backroom-tool-start.controller'
import StartPage from './backroom-tool-start.vue'

routerHelper.configureStates([
  defineState('backroomToolStart', {
    url: '/backroomToolStart',
    startsAfresh: true,
    page: StartPage,
    controller: BackroomToolStartController,
  }),
  defineState('backroomToolMain', {
    url: '/backroomToolMain?sgln&sensitivityLevel&backState&binName&inlsgln&view&binType&packingLevel',
    page: MainPage,
    controller: BackroomToolMainController,
  }),
])

export const texts = import.meta.glob('../translate/*/locale-*.json')
