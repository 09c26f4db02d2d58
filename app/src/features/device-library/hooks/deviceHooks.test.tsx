import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { useRangeSelection } from '@/shared/hooks/ui/useRangeSelection'
import type { LibraryItem } from '@/types'
import { mergeDevice } from './mergeDevice'
import { saveDevice } from './saveDevice'
import { useDeviceSort } from './useDeviceSort'

const device = (id: string, more: Partial<LibraryItem> = {}): LibraryItem => ({ id, name: id, ...more })

it('selects from the last plain click to a click with Shift, and keeps what was selected', () => {
  const { result } = renderHook(() => useRangeSelection())
  const click = (id: string, shiftKey = false) => act(() => result.current.toggleSelection(id, { shiftKey }))
  result.current.setVisibleOrder(['a', 'b', 'c', 'd', 'e'].map((id) => device(id)))
  click('a')
  click('d')
  click('b', true)
  expect(result.current.selectedIds.toSorted()).toEqual(['a', 'b', 'c', 'd'])
  // The anchor is out of sight: only the pressed one changes.
  act(() => result.current.setVisibleOrder([device('a'), device('b')]))
  click('b', true)
  expect(result.current.selectedIds.toSorted()).toEqual(['a', 'c', 'd'])
})

it('sorts both ways with favourites first', () => {
  const favorites = new Set(['b'])
  const { result } = renderHook(() => useDeviceSort(favorites))
  const devices = [
    device('a', { dateAdded: '2026-03-01' }),
    device('b'),
    device('c', { dateAdded: '2026-01-01' }),
  ]
  const order = () => result.current.sortDevices(devices).map(({ id }) => id)
  expect(order()).toEqual(['b', 'a', 'c'])
  act(() => result.current.handleSortToggle('name'))
  expect(order()).toEqual(['b', 'c', 'a'])
  act(() => result.current.handleSortToggle('date'))
  expect(order()).toEqual(['b', 'c', 'a'])
  act(() => result.current.handleSortToggle('date'))
  expect(order()).toEqual(['b', 'a', 'c'])
})

it('shows favourites in the order of their owner until another one is chosen', () => {
  const favorites = new Set(['c', 'a', 'b'])
  const { result } = renderHook(() => useDeviceSort(favorites, true))
  const order = () => result.current.sortDevices(['a', 'b', 'c'].map((id) => device(id))).map(({ id }) => id)
  expect(order()).toEqual(['c', 'a', 'b'])
  act(() => result.current.handleSortToggle('name'))
  expect(order()).toEqual(['a', 'b', 'c'])
  act(() => result.current.handleSortToggle('own'))
  expect(order()).toEqual(['c', 'a', 'b'])
})

it('lets gear lists, own gear and the star follow a merged device, and undoes it', () => {
  const row = (id: string) => ({ id, name: id, quantity: 1, deviceLibraryItemId: 'mine' })
  const before = {
    ...getAppState(),
    projects: [
      {
        id: 'p',
        name: 'P',
        categories: [{ id: 'c', name: 'Camera', items: [row('r1')] }],
        temporaryGear: [{ id: 't', name: 'Camera', items: [{ ...row('r2'), subItems: [row('r3')] }] }],
        settings: { cameraPackages: [{ id: 'a', camera: 'mine', fizMotors: ['mine'] }] },
      },
    ],
    ownedGear: [{ id: 'o', device_library_item_id: 'mine' }],
    deviceLibrary: { items: [device('mine')], favoriteIds: ['mine'] },
  } as unknown as ReturnType<typeof getAppState>
  replaceAppState(before)
  const undo = mergeDevice(device('mine'), device('stock', { isStock: true }))
  const { projects, ownedGear, deviceLibrary } = getAppState()
  expect(JSON.stringify([projects, ownedGear]).match(/"stock"/g)).toHaveLength(6)
  expect(JSON.stringify([projects, ownedGear, deviceLibrary.items])).not.toContain('mine')
  expect(deviceLibrary.favoriteIds).toContain('stock')
  undo()
  expect(getAppState().projects).toMatchObject(before.projects)
  expect(getAppState().ownedGear).toMatchObject(before.ownedGear)
  expect(getAppState().deviceLibrary).toMatchObject({ items: [{ id: 'mine' }], favoriteIds: ['mine'] })
})

it('keeps a renamed device in the camera packages that use it, and in the rows that they wrote', () => {
  const row = { id: 'r', name: 'Box', quantity: 1, generatedAs: { name: 'Box', cameras: [] } }
  const typed = { id: 't', name: 'Box', quantity: 1 }
  const project = {
    id: 'p',
    name: 'Box',
    temporaryGear: [],
    categories: [{ id: 'c', name: 'Camera', items: [row, typed] }],
    settings: { cameraPackages: [{ id: 'a', label: 'Box', camera: 'Box' }] },
  }
  const deviceLibrary = { items: [device('own', { name: 'Box' })], favoriteIds: [] }
  const projects = [project, { ...project, id: 'other', settings: {} }]
  replaceAppState({ ...getAppState(), projects, deviceLibrary } as never)
  saveDevice(device('own', { name: 'Box 2' }), 'Box')
  const [renamed, other] = getAppState().projects
  expect(renamed?.settings?.cameraPackages).toEqual([{ id: 'a', label: 'Box', camera: 'Box 2' }])
  expect(renamed?.categories[0]?.items.map(({ name }) => name)).toEqual(['Box 2', 'Box'])
  expect(renamed?.categories[0]?.items[0]?.generatedAs?.name).toBe('Box 2')
  expect(other?.categories[0]?.items[0]?.name).toBe('Box')
})
