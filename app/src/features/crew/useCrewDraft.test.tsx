import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject, findProject, undo } from '@/core/projects'
import { useCrewDraft } from './useCrewDraft'

it('stores the crew tidily while the fields keep what is typed', () => {
  const { id } = createProject({ crew: [{ id: 'n', name: 'Nuri', dayRate: 420 }] })
  const stored = () => findProject(id)?.crew
  const { result } = renderHook(() => useCrewDraft(id))

  act(() => result.current.edit('n', { name: 'Nuri ' }))
  expect(result.current.crew[0]?.name).toBe('Nuri ')
  expect(stored()).toEqual([{ id: 'n', name: 'Nuri', role: '', phone: '', email: '', dayRate: 420 }])

  act(() => void result.current.add())
  expect(result.current.crew).toHaveLength(2)
  expect(stored()).toHaveLength(1)

  act(() => result.current.remove('n'))
  expect(stored()).toEqual([])
  act(() => void undo())
  expect(result.current.crew).toEqual(stored())
  expect(stored()).toHaveLength(1)
})

it('fills in somebody who was added a moment ago', () => {
  const { id } = createProject({ crew: [{ id: 'n', name: 'Nuri' }] })
  const { result } = renderHook(() => useCrewDraft(id))
  act(() => result.current.edit(result.current.add(), { name: 'Otto Kern' }))
  expect(findProject(id)?.crew?.map(({ name }) => name)).toEqual(['Nuri', 'Otto Kern'])
  expect(result.current.crew).toHaveLength(2)
})
