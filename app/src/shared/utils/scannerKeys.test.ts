import { expect, it } from 'vitest'
import { watchForScans } from './scannerKeys'

it.each([
  [['A', '7', 'Enter', 'Enter'], 10, [false, true, true, true]],
  [['A', '7', 'Enter'], 80, [false, false, false]],
  [['Enter', ' ', 'Enter', 'Enter'], 10, [false, false, false, false]],
  [['Tab', 'Enter'], 10, [false, false]],
])('knows whether a hand scanner types %j, %i ms apart', (keys, gap, scanned) => {
  const isScanned = watchForScans()
  const commands = { ctrlKey: false, metaKey: false, altKey: false }
  expect(keys.map((key, index) => isScanned({ key, timeStamp: 1000 + index * gap, ...commands }))).toEqual(
    scanned,
  )
})
