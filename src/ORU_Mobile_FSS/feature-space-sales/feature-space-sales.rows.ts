/*
 * Plain data that says which controller, services and widgets each feature-space state needs, and
 * where those are found. States name services and widgets by key; the path tables below turn the
 * keys into paths. A widget can bring in services of its own through `serviceDeps`.
 */
import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Mobile_FSS/feature-space-sales'
/**
 * Used by two states, one opened by item and one by plan, which run the same controller.
 */
const details = {
  controller: `${folder}/feature-details/feature-details.controller`,
  services: ['FSSPlanService'],
}
/**
 * The two list screens share these three; `fss-viewallfeatures` spreads them into a new array and
 * adds `FSSWeekSelect`, leaving this one unchanged.
 */
const widgets = ['FSSFeatureList', 'FSSFixtureSelect', 'FSSDepartmentSelect']

/**
 * `fss-readytoset`, for example, lists only `FSSPlanService`, yet `FSSFeatureList` adds
 * `FSSAssessmentService` to what it needs.
 */
export default {
  module: 'oru.featurespacesales',
  states: {
    featureSpaceSales: { controller: `${folder}/home/home.controller`, services: [] },
    'fss-feature-details-scan': { controller: `${folder}/feature-details/scan.controller`, services: [] },
    'fss-feature-details': details,
    'fss-feature-plan-details': details,
    'fss-feature-confirmation': {
      controller: `${folder}/feature-confirmation/feature-confirmation.controller`,
      services: ['FSSPlanService'],
    },
    'fss-readytoset': {
      controller: `${folder}/ready-to-set/ready-to-set.controller`,
      services: ['FSSPlanService'],
      widgets,
    },
    'fss-viewallfeatures': {
      controller: `${folder}/view-all-features/view-all-features.controller`,
      services: ['FSSPlanService'],
      widgets: [...widgets, 'FSSWeekSelect'],
    },
  },
  servicePaths: {
    FSSPlanService: [`${folder}/services/FSSPlanService`],
    FSSAssessmentService: [`${folder}/services/FSSAssessmentService`],
    FSSFixtureService: [`${folder}/services/FSSFixtureService`],
    FSSDepartmentService: [`${folder}/services/FSSDepartmentService`],
  },
  widgetPaths: {
    FSSFeatureList: { path: `${folder}/widgets/feature-list`, serviceDeps: ['FSSAssessmentService'] },
    FSSFixtureSelect: { path: `${folder}/widgets/fixture-select`, serviceDeps: ['FSSFixtureService'] },
    FSSDepartmentSelect: {
      path: `${folder}/widgets/department-multi-select`,
      serviceDeps: ['FSSDepartmentService'],
    },
    FSSWeekSelect: { path: `${folder}/widgets/week-select` },
  },
} satisfies FeatureRows
