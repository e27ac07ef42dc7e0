import { callStore, input, type WrapperOptions } from '../operation'

/** Counts of what single bins hold. */
export const AuditServicePublic = {
  /** Forgets that the bin was counted ahead of the annual inventory. The reply's code is 200 when it had been. */
  DeleteCompletedPreCountAudit({ user, sgln }: WrapperOptions & { sgln: string }) {
    return callStore<{ error?: { code: string } }>({
      user,
      path: '/mobility/deleteCompletedPreCountAudit',
      account: 'inventory',
      service: 'deleteCompletedPreCountAudit',
      gateway: '/deleteCompletedPreCountAudit',
      fields: { deleteCompletedPreCountAudit: { input: input(user), bin: { SGLN: sgln } } },
      changes: 'deleteCompletedPreCountAuditResponse',
    })
  },
}
