/*
 * Builds the store services into one minified chunk in memory, imports that text as a module and
 * checks that two operations still have their own function names.
 */
import { build, type Rolldown } from 'vite'
import { expect, test } from 'vitest'

test('the usage log names an operation from the minified build too', async () => {
  const built = (await build({
    logLevel: 'silent',
    build: {
      write: false,
      rolldownOptions: {
        input: 'src/ORU_SOAPClient/services/store.service.public.ts',
        preserveEntrySignatures: 'strict',
        output: { codeSplitting: false },
      },
    },
  })) as Rolldown.RolldownOutput
  // Everything must be in this one chunk, since a module loaded from a data address cannot resolve
  // relative imports.
  const { code } = built.output[0]
  expect(code.split('\n').length).toBeLessThan(50)
  const { StoreServicesPublic } = await import(
    /* @vite-ignore */ `data:text/javascript,${encodeURIComponent(code)}`
  )
  expect(StoreServicesPublic.GetStoreDept.name).toBe('GetStoreDept')
  expect(StoreServicesPublic.AppConfig.name).toBe('AppConfig')
})
