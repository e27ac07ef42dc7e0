/*
 * Checks the kind and duration of the one toast that `tellAll` makes out of several outcomes.
 */
import { expect, test } from 'vitest'
import { toasts } from '@/core/overlays/toastr'
import { tellAll } from './telling'

// An outcome without `ms` counts as 5000, so the refusal beside a success lasts 2000 + 5000 =
// 7000.
test.each([
  ['each success with its own duration', [{ said: 'Assigned', ms: 10_000 }, {}], 'success', 10_000],
  ['the same text once', [{ said: 'Removed' }, { said: 'Removed' }], 'success', 5000],
  [
    'a refusal beside a success',
    [
      { said: 'Assigned', ms: 2000 },
      { said: 'No', refusal: {} },
    ],
    'error',
    7000,
  ],
])('one message covers several changes: %s', (_, outcomes, kind, timeOut) => {
  tellAll(...outcomes)
  expect(toasts.at(-1)).toMatchObject({ kind, timeOut })
})
