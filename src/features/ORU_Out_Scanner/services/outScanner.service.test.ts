/*
 * Runs the print operation against the simulated back end for both kinds of device, which receive
 * their replies in different formats. A report either resolves or is rejected with error code 402
 * if there is none.
 */
import { expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { soapReply } from '../../../../simulator/back-end/soap'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import { OutScannerServices } from './outScanner.service'

test.each(['store', 'personal'])('on a %s device, the report of a day is printed', async (device) => {
  appScope.isBYOD = device === 'personal'
  const { user, spoilNext } = simulatedBackEnd({ device })
  const print = (nbr: number, allDepts: 'TRUE' | 'FALSE') =>
    OutScannerServices.PrintItemNotOnShelfReport({
      user,
      dept: { nbr, desc: 'Dept' },
      allDepts,
      date: '12/31/2026',
    })
  await print(92, 'FALSE')
  await print(0, 'TRUE')
  // Department 0 has a report only when all departments are asked for.
  await expect(print(0, 'FALSE')).rejects.toMatchObject({ errorCode: '402' })
  const reply = { printItemNotOnShelfReportResponse: { error: { code: '402', description: 'No report' } } }
  // The same error is wrapped as SOAP for a store device and as JSON for a personal one. The
  // operation must notice the code in both.
  spoilNext(
    device === 'store' ? soapReply(reply) : { body: JSON.stringify(reply) },
    'PrintItemNotOnShelfReport',
  )
  await expect(print(92, 'FALSE')).rejects.toMatchObject({ errorCode: '402' })
})
