import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord, getRecords, useRecords } from '@/core/records'
import { contacts } from '@/data/records/contacts'
import { openMailProgram } from '@/shared/services/openMailProgram'
import { followReached } from './followReached'
import { SilentPeople } from './SilentPeople'

function List() {
  return <SilentPeople contacts={useRecords(contacts)} onOpen={() => {}} />
}

it('notes a talk with one person, not with the next one as well, where somebody presses twice', () => {
  for (const name of ['Ada', 'Bo']) addRecord(contacts, { name })
  render(<List />, { wrapper: MemoryRouter })
  fireEvent.click(screen.getByText(/2 people/))
  for (const detail of [1, 2])
    fireEvent.click(screen.getAllByRole('button', { name: 'Spoke today' })[0] as Element, { detail })
  expect(getRecords(contacts).map(({ contactedAt }) => !!contactedAt)).toEqual([true, false])
})

it('counts whom a dialog writes to in the own mail program, where nobody presses a link', async () => {
  const { id } = addRecord(contacts, { name: 'Cy', email: 'cy@example.org', emails: ['cy@example.org'] })
  followReached()
  openMailProgram('#mail', ['cy@example.org'])
  await vi.waitFor(() => expect(getRecord(contacts, id)?.contactedAt).toBeTruthy())
})
