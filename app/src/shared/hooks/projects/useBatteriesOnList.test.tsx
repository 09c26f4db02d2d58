/*
 * Puts projects into the app state and reads through the hook how many batteries count for a
 * camera. All rows bear the same model name, so the category they lie in decides the result.
 */
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { useBatteriesOnList } from './useBatteriesOnList'

it('counts the batteries of each camera where they are: with the whole shoot’s, or on a card of its own', () => {
  const cameras = ['a', 'drone', 'crash'].map((id) => ({ id, battery: 'VB150' }))
  // Without a card id the category belongs to the whole list; with one, it counts only for the
  // camera of that id.
  const batteriesFor = (quantity: number, packageCardId?: string) => ({
    id: `batteries-${packageCardId}`,
    name: 'Camera Batteries',
    ...(packageCardId && { packageCardId, dateMode: 'range' as const }),
    items: [{ id: `row-${packageCardId}`, name: 'VB150', quantity }],
  })
  const project = {
    id: 'ufer',
    name: 'Kaltes Ufer',
    settings: { cameraPackages: cameras.slice(0, 1), temporaryCameraPackages: cameras.slice(1) },
    categories: [batteriesFor(8)],
    temporaryGear: [batteriesFor(4, 'drone'), batteriesFor(2, 'crash')],
  }
  replaceAppState({ ...getAppState(), projects: [project] })
  const counts = cameras.map(
    (camera, index) =>
      renderHook(() => useBatteriesOnList('ufer', 'ABC'.charAt(index), camera)).result.current.units,
  )
  // The first camera isn't a temporary one and reads `categories`: 8. The other two read
  // `temporaryGear` and skip each other's card: 4 and 2.
  expect(counts).toEqual([8, 4, 2])
})

it('says how many cameras share them, and leaves those of monitors out', () => {
  const row = { id: 'row', name: 'VB150', quantity: 10, cameraAssignments: ['A Cam', 'B Cam'] }
  const ofMonitor = { id: 'other', name: 'VB150', quantity: 6, cameraAssignments: ['C Cam'] }
  const project = {
    id: 'see',
    name: 'See',
    temporaryGear: [],
    categories: [
      { id: 'c', name: 'Power', items: [row] },
      { id: 'm', name: 'Monitoring Batteries', items: [ofMonitor] },
    ],
  }
  replaceAppState({ ...getAppState(), projects: [project] })
  const { result } = renderHook(() => useBatteriesOnList('see', 'B', { id: 'b', battery: 'VB150' }))
  // The row under 'Power' counts by its model name, and its cameras A and B make 2. The monitor
  // category is skipped whole, so neither its 6 units nor camera C are added.
  expect(result.current).toEqual({ units: 10, cameras: 2 })
})
