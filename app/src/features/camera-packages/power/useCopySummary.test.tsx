/*
 * Runs the copy hook for one camera twice, once without a planned battery count and once with six,
 * and looks for the battery line in the text handed to the mocked clipboard call.
 */
import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { summarizePower } from '@/data/devices'
import { writeText } from '@/data/native'
import { useCopySummary } from './useCopySummary'

vi.mock(import('@/data/native'), async (load) => ({ ...(await load()), writeText: vi.fn() }))

/**
 * A draw of 60 W over ten hours is 600 Wh, which four batteries of 150 cover: the 4 in the first
 * case.
 */
const catalog = {
  cameras: { Body: { powerDrawWatts: 60 } },
  batteries: { Brick: { capacity: 150, mount_type: 'V-Mount' } },
}

it.each([
  ['what ten hours need', undefined, 'Batteries (10h): 4'],
  ['the number that is planned and on the list', 6, 'Batteries: 6'],
])('tells the rental house %s', async (_, batteryCount, expected) => {
  const cameraPackage = { id: 'a', camera: 'Body', battery: 'Brick', batteryCount }
  const { result } = renderHook(useCopySummary)
  await result.current({
    id: 'a',
    index: 0,
    letter: 'A',
    name: 'A Cam',
    isTemporary: false,
    cameraPackage,
    summary: summarizePower(cameraPackage, catalog),
  })
  expect(vi.mocked(writeText).mock.lastCall?.[0].split('\n')).toContain(expected)
})
