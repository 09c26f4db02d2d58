/*
 * Feeds each row's keys to a fresh watcher at a fixed interval and compares the answer for every
 * key, since each answer depends on the keys before it.
 */
import { expect, it } from 'vitest'
import { watchForScans } from './scannerKeys'

// At 80 ms apart the keys miss the limit of 50, so none counts.
it.each([
  [['A', '7', 'Enter', 'Enter'], 10, [false, true, true, true]],
  [['A', '7', 'Enter'], 80, [false, false, false]],
  [['Enter', ' ', 'Enter', 'Enter'], 10, [false, false, false, false]],
  [['Tab', 'Enter'], 10, [false, false]],
  [['Control+e', 'Enter'], 10, [false, false]],
])('knows whether a hand scanner types %j, %i ms apart', (keys, gap, scanned) => {
  const isScanned = watchForScans()
  const press = (keyWithModifier: string, index: number) =>
    isScanned({
      key: keyWithModifier.replace('Control+', ''),
      timeStamp: 1000 + index * gap,
      ctrlKey: keyWithModifier.startsWith('Control+'),
      metaKey: false,
      altKey: false,
    })
  expect(keys.map(press)).toEqual(scanned)
})
