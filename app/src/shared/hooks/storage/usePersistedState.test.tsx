import { act, renderHook, waitFor } from '@testing-library/react'
import { useLayoutEffect } from 'react'
import { expect, it } from 'vitest'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { appStorage } from '@/shared/services/settings'
import { useDocumentTitle } from '../ui/useDocumentTitle'
import { usePersistedState } from './usePersistedState'

const fromOtherTab = (key: string, newValue: string | null) =>
  act(() => void window.dispatchEvent(new StorageEvent('storage', { key: `kvr:${key}`, newValue })))

it('keeps a value over reloads, and a copy that outlives local storage', async () => {
  appStorage.set('sort', '{broken')
  const { result, unmount } = renderHook(() => usePersistedState('sort', 'name'))
  expect([result.current[0], appStorage.get('sort')]).toEqual(['name', '"name"'])
  act(() => result.current[1]((previous) => `${previous}-desc`))
  unmount()
  expect(renderHook(() => usePersistedState('sort', 'name')).result.current[0]).toBe('name-desc')
  await waitFor(async () => expect(await keyValueStore.getItem('sort')).toBe('"name-desc"'))
})

it('follows other tabs without writing their values back', () => {
  const { result } = renderHook(() => usePersistedState('view', 'grid'))
  appStorage.set('view', '"newest"')
  fromOtherTab('view', '"list"')
  expect([result.current[0], appStorage.get('view')]).toEqual(['list', '"newest"'])
  fromOtherTab('view', 'no json')
  expect(result.current[0]).toBe('list')
  fromOtherTab('view', null)
  expect(result.current[0]).toBe('grid')
})

it('is the same wherever a page uses it', () => {
  const [chosen, list, other] = ['episode', 'episode', 'scene'].map(
    (key) => renderHook(() => usePersistedState(key, 'all')).result,
  )
  act(() => chosen?.current[1]('second'))
  act(() => list?.current[1]((before) => `${before} half`))
  expect([chosen, list, other].map((result) => result?.current[0])).toEqual([
    'second half',
    'second half',
    'all',
  ])
})

it('keeps the later of two values that are chosen right after each other', () => {
  const { result } = renderHook(() => {
    const [width, setWidth] = usePersistedState('width', 0)
    useLayoutEffect(() => {
      if (width === 1) setWidth(2)
    }, [width, setWidth])
    return [width, setWidth] as const
  })
  act(() => result.current[1](1))
  expect([result.current[0], appStorage.get('width')]).toEqual([2, '2'])
})

it('never writes the value of one key under the next', () => {
  appStorage.set('tab-2', '"crew"')
  const { result, rerender } = renderHook(({ key }) => usePersistedState(key, 'gear'), {
    initialProps: { key: 'tab-1' },
  })
  act(() => result.current[1]('budget'))
  rerender({ key: 'tab-2' })
  expect([result.current[0], appStorage.get('tab-1'), appStorage.get('tab-2')]).toEqual([
    'crew',
    '"budget"',
    '"crew"',
  ])
})

it('names the tab after the screen, and gives the name back', () => {
  document.title = 'Kelvora'
  const { rerender, unmount } = renderHook(({ title }) => useDocumentTitle(title), {
    initialProps: { title: 'Invoices' },
  })
  expect(document.title).toBe('Invoices | Kelvora')
  rerender({ title: '' })
  expect(document.title).toBe('Kelvora')
  unmount()
})
