/*
 * Checks the line under the table of all cameras that names devices without a known draw, using
 * real power summaries over a catalogue of one camera.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { summarizePower } from '@/data/devices'
import type { DeviceCatalog } from '@/types'
import { AllCamerasPower, type PoweredCamera } from './AllCamerasPower'

it('names the devices that the draw of all cameras leaves out', () => {
  const catalog = { cameras: { Known: { powerDrawWatts: 65 } } } as unknown as DeviceCatalog
  // The unlisted body is used twice, yet the line expected below names it once. The listed one
  // must not appear there.
  const cameras = ['Known', 'Own body', 'Own body'].map((camera, index) => {
    const cameraPackage = { id: `${index}`, camera }
    return {
      id: `${index}`,
      index,
      letter: 'A',
      name: camera,
      cameraPackage,
      summary: summarizePower(cameraPackage, catalog),
    }
  }) as unknown as PoweredCamera[]
  render(<AllCamerasPower cameras={cameras} currentId="0" onOpen={() => {}} />)
  expect(screen.getByText('without Own body: draw unknown')).toBeVisible()
})
