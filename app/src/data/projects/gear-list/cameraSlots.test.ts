/*
 * Checks what the labels say once a row of one camera is given to a second.
 */
import { expect, it } from 'vitest'
import type { GearItem } from '@/types'
import { camerasOnLabels, toggleCamera } from '..'

it.each([
  ['one for each camera, and a spare', 3, ['A Cam', 'B Cam', '']],
  ['a lens set that two cameras share', 1, ['A Cam, B Cam']],
])('names on the labels of units their cameras: %s', (_, quantity, labels) => {
  const item: GearItem = { id: 'row', name: 'Prime set', quantity, cameraAssignments: ['A Cam'] }
  // Three units leave a free slot for B Cam; a single unit has none, so its label names both.
  expect(camerasOnLabels(toggleCamera(item, 'B Cam', true))).toEqual(labels)
})
