import { expect, test } from 'vitest'
import { toasts } from '@/core/overlays/toastr'
import { tellAll } from './telling'

test.each([
  ['each success for its own time', [{ said: 'Assigned', ms: 10_000 }, {}], 'success', 10_000],
  ['the same words once', [{ said: 'Removed' }, { said: 'Removed' }], 'success', 5000],
  [
    'a refusal beside a success',
    [
      { said: 'Assigned', ms: 2000 },
      { said: 'No', refusal: {} },
    ],
    'error',
    7000,
  ],
])('several changes are told in one message: %s', (_, outcomes, kind, timeOut) => {
  tellAll(...outcomes)
  expect(toasts.at(-1)).toMatchObject({ kind, timeOut })
})
