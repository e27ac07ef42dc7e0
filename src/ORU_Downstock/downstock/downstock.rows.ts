/*
 * Lists the controller, services and widgets of each downstock screen as names and paths. Names
 * under `services` lead to `servicePaths`, and those under `widgets` to `widgetPaths`. A widget
 * may span several files and need services of its own, as `DownstockPicture` does.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Downstock/downstock'
/**
 * One array shared by all four states and by the picture widget, so an entry added here is added
 * for each of them.
 */
const services = ['DownstockServices']

export default {
  module: 'oru.downstock',
  states: {
    downstockMain: { controller: `${folder}/downstock-main.controller`, services },
    downstockCategory: { controller: `${folder}/downstock-category.controller`, services },
    downstockPartOne: {
      controller: `${folder}/downstock-part-one.controller`,
      services,
      widgets: ['DownstockPicture'],
    },
    downstockPartTwo: {
      controller: `${folder}/downstock-part-two.controller`,
      services,
      widgets: ['DownstockPicture', 'DownstockModal'],
    },
  },
  servicePaths: {
    DownstockServices: [
      'ORU_Downstock/services/downstock.service',
      'ORU_Downstock/services/adapters/downstock-adapter.service',
    ],
  },
  widgetPaths: {
    DownstockPicture: {
      path: [`${folder}/working-topstock/picture`, `${folder}/working-topstock/section-picture`],
      serviceDeps: services,
    },
    DownstockModal: { path: `${folder}/working-topstock/gap-picture` },
  },
} satisfies FeatureRows
