import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addContact } from '@/core/contacts'
import { addRecord } from '@/core/records'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'
import { KnownPeople } from './KnownPeople'

vi.mock('@/core/collab/askCollab', () => ({ askCollab: async () => [] }))
const account = { uid: 'u', name: 'Ida Falk', email: 'ida@home.example', photoURL: null }
vi.mock(import('@/core/collab/useColleagues'), async (original) => ({
  ...(await original()),
  useColleagues: () => [account],
}))

it('offers somebody of the crew once, by the address of their account, and not once they are there', () => {
  const emails = ['ida@office.example', 'Ida@home.example']
  const { id: contactId } = addContact({ name: 'Ida Falk', emails, email: emails[0] })
  const crew = [{ id: 'c', name: 'Ida Falk', contactId }]
  addRecord(projects, {
    id: 'p',
    name: 'Volta',
    categories: [],
    temporaryGear: [],
    crew,
  } as unknown as Project)
  const onChoose = vi.fn()
  const offer = (known: string[]) => (
    <KnownPeople
      projectId="p"
      typed=""
      known={known}
      isBusy={false}
      onChoose={onChoose}
      onInvite={() => {}}
    />
  )
  const { rerender } = render(offer([]))
  fireEvent.click(screen.getByRole('button', { name: /Ida Falk/ }))
  expect(onChoose).toHaveBeenCalledWith('ida@home.example')
  rerender(offer(['ida@home.example']))
  expect(screen.queryByRole('button')).toBeNull()
})
