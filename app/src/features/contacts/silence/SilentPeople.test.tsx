import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { addRecord, getRecords, useRecords } from '@/core/records'
import { contacts } from '@/data/records/contacts'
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
