import { act, renderHook } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { addContact, getContacts } from '@/core/contacts'
import type { CrewMember } from '@/types'
import { useCrewContact } from './useCrewContact'

it('makes a contact once, and leaves the link of a colleague, who knows what somebody eats', () => {
  const ida = addContact({ name: 'Ida Falk' })
  const addTo = (member: Partial<CrewMember>) => {
    const onLinked = vi.fn()
    const before = getContacts().length
    const { result } = renderHook(() => useCrewContact({ id: 'm', ...member }, onLinked), {
      wrapper: MemoryRouter,
    })
    expect(result.current.contact).toBeUndefined()
    act(() => result.current.add?.())
    const made = getContacts().slice(before)
    return { made: made.map(({ name }) => name), linked: onLinked.mock.calls.flat(), result }
  }
  expect(addTo({ name: 'Cem' })).toMatchObject({ made: ['Cem'], linked: [expect.any(String)] })
  expect(addTo({ name: 'Ida Falk' })).toMatchObject({ made: [], linked: [ida.id] })
  const { made, linked, result } = addTo({ name: 'Bo', contactId: 'theirs' })
  expect([made, linked]).toEqual([['Bo'], []])
  expect(result.current.contact?.name).toBe('Bo')
})
