/*
 * Checks the pause between redraws on the store scanner.
 */
import { expect, test, vi } from 'vitest'
import { $mc40Hacks } from './mc40-hacks'

test('on the store scanner, scrolled content is redrawn at most once a second', () => {
  // Must come before the first call, because `isMC40` remembers its first answer.
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android 4.4; MC40N0')
  const content = document.createElement('main')
  // 1000 is a full second after 0 and toggles; 1800 is only 800 after that.
  const shown = [0, 400, 999, 1000, 1800, 2000].map((timeStamp) => {
    $mc40Hacks.fixIonContentScrolling({ currentTarget: content, timeStamp } as unknown as Event)
    return content.style.display
  })
  expect(shown).toEqual(['block', 'block', 'block', '', '', 'block'])
})
