import type { FeatureRows } from '@/ORU_Mobile/core/app-module.constant'

const folder = 'ORU_Auditing/auditing'

export default {
  module: 'oru.auditing',
  states: {
    auditingDepts: {
      controller: `${folder}/auditing-depts.controller`,
      services: [],
      widgets: ['Filter', 'Footer'],
    },
    auditingBins: {
      controller: `${folder}/auditing-bins.controller`,
      services: ['AuditService'],
      widgets: ['BinList'],
    },
    auditingMain: {
      controller: `${folder}/auditing-main.controller`,
      services: ['AuditService', 'BackroomToolServices'],
      widgets: ['WorkPick', 'ItemList', 'Footer'],
    },
  },
  servicePaths: {
    AuditService: ['ORU_Auditing/services/audit.service', 'ORU_SOAPClient/adapters/item-for-bin'],
  },
} satisfies FeatureRows
