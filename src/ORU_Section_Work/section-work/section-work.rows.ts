/*
 * Describes each section work state as plain data: the path of its controller and the names of the
 * services and widgets it uses. Those names are keys that servicePaths and widgetPaths turn into
 * module paths. Everything here is a string, so nothing is imported and a renamed or moved file
 * does not show up as a broken import.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

/**
 * Prefix of the paths inside this folder. The paths under servicePaths lie in a sibling folder and
 * are therefore written out.
 */
const folder = 'ORU_Section_Work/section-work'

/**
 * The keys under `states` are the same ten names that the feature module lists and the states file
 * defines, so a state is added or renamed in all three. State and file names can differ:
 * sectionWorkScanAL uses section-work-start.controller, and sectionWorkScanOuts uses
 * section-work-finalize.controller.
 */
export default {
  module: 'oru.sectionWork',
  states: {
    sectionWorkDepts: {
      controller: `${folder}/section-work-main.controller`,
      services: ['SectionWorkServices'],
      widgets: ['SectionWorkAudit', 'SectionWorkService'],
    },
    sectionWorkCatg: {
      controller: `${folder}/section-work-catg.controller`,
      services: ['SectionWorkServices'],
      widgets: ['SectionWorkAudit', 'SectionWorkService', 'WorkPick'],
    },
    sectionWorkScanAL: {
      controller: `${folder}/section-work-start.controller`,
      services: ['SectionWorkServices'],
      widgets: ['aisleLocationPrint', 'LocationBar'],
    },
    sectionWorkCheckMod: {
      controller: `${folder}/section-work-check-mod.controller`,
      services: ['SectionWorkServices'],
      widgets: ['PrintModLabel', 'LocationBar'],
    },
    sectionWorkTopStock: {
      controller: `${folder}/section-work-top-stock.controller`,
      services: ['SectionWorkServices'],
      widgets: ['LocationBar'],
    },
    sectionWorkStockShelf: {
      controller: `${folder}/section-work-stock-shelf.controller`,
      services: ['SectionWorkServices'],
      widgets: ['LocationBar'],
    },
    sectionWorkItemsNotfit: {
      controller: `${folder}/section-work-scan-items-not-fit.controller`,
      services: ['SectionWorkServices'],
      widgets: ['LocationBar'],
    },
    sectionWorkReturnOverstock: {
      controller: `${folder}/section-work-return-overstock.controller`,
      services: ['SectionWorkServices'],
      widgets: ['LocationBar'],
    },
    sectionWorkScanOuts: {
      controller: `${folder}/section-work-finalize.controller`,
      services: ['SectionWorkServices'],
      widgets: ['SectionWorkAudit', 'OOSLabelServices'],
    },
    sectionWorkOutsNotScanned: {
      controller: `${folder}/section-work-outs-not-scanned.controller`,
      services: ['SectionWorkServices'],
      widgets: ['SectionWorkAudit', 'OOSLabelServices'],
    },
  },
  servicePaths: {
    SectionWorkServices: [
      'ORU_Section_Work/services/sectionWork.service',
      'ORU_Section_Work/services/adapters/sectionWork-adapter.service',
    ],
  },
  widgetPaths: {
    SectionWorkService: {
      path: `${folder}/working-a-section/start-section`,
      serviceDeps: ['SectionWorkServices'],
    },
    OOSLabelServices: { path: `${folder}/scanning-outs/out-labels` },
    SectionWorkAudit: { path: `${folder}/working-a-section/section-audit` },
  },
} satisfies FeatureRows
