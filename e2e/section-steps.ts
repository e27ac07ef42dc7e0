import { expect, type App } from './journey'

/** Opens a section of department 92, up to the check of its modular. */
export async function startSection(app: App) {
  await app.startSalesFloorTool()
  await app.page.getByText('Section Work').click()
  await app.page.getByText('92 dry goods').click()
  await app.page.getByText('A92-1').click()
  await expect(app.screen('sectionWorkScanAL')).toContainText('Scan Aisle Location')
  await app.scan('40001', 'LABEL-TYPE-CODE128')
  await expect(app.screen('sectionWorkCheckMod')).toContainText('Check Modular Integrity')
}
