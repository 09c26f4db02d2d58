/*
 * Checks whom and what CrewPersonFields suggests, and which fields it reports when a person is
 * chosen, replaced or typed over. Contacts and projects are put into the stores first, then the
 * component is rendered and used through clicks and keys. Where `onChange` is a spy, the member
 * stays as it was given, so the test sees what is reported and not a changed row. `Fields` keeps
 * the changes instead, for the case in which one step builds on the one before.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { addContact, mergeContacts } from '@/core/contacts'
import { addRecord } from '@/core/records'
import { projects } from '@/data/records/projects'
import type { CrewMember } from '@/types'
import { CrewPersonFields } from './CrewPersonFields'

// The component joins the contact's own roles, the usual ones and those of known people into a
// Set, which keeps the first place of a repeated role.
it('offers the roles of the contact before the usual ones', async () => {
  const { id } = addContact({ name: 'Nuri', roles: ['Underwater operator', '1st AC'] })
  const onChange = vi.fn()
  render(
    <CrewPersonFields
      projectId="p"
      member={{ id: 'n', name: 'Nuri', contactId: id }}
      isNew={false}
      onChange={onChange}
      onDone={() => {}}
    />,
  )
  await userEvent.click(screen.getByLabelText('Role'))
  const offered = screen.getAllByRole('option').map(({ textContent }) => textContent)
  expect(offered.slice(0, 3)).toEqual(['Underwater operator', '1st AC', 'Director of photography'])
  // A role that comes from more than one source must still be offered once.
  expect(offered.filter((role) => role === '1st AC')).toHaveLength(1)
})

// The member still carries the id that was merged away. The component compares the chosen person
// with the contact this id leads to, finds them the same, and keeps phone '2' instead of the
// contact's '1'. Compared by the raw id, they would look like somebody else and the number would
// be replaced.
it('keeps the number that somebody has on a project when their contact went into another', async () => {
  const [stays, goes] = ['Tilda Arens', 'Tilda'].map((name) => addContact({ name, phone: '1' }).id) as [
    string,
    string,
  ]
  // The member below keeps the old id on purpose; `idMap` is what leads from it to the contact
  // that stays.
  await mergeContacts({ ops: [{ survivorId: stays, sourceIds: [goes] }], idMap: new Map([[goes, stays]]) })
  const onChange = vi.fn()
  const member = { id: 't', name: 'Tilda', phone: '2', contactId: goes }
  render(<CrewPersonFields {...{ projectId: 'p', member, onChange }} isNew={false} onDone={() => {}} />)
  await userEvent.click(screen.getByLabelText('Name'))
  await userEvent.click(screen.getByRole('option', { name: /Tilda Arens/ }))
  expect(onChange).toHaveBeenCalledWith(expect.objectContaining({ contactId: stays, phone: '2' }))
})

// This member has no contact, so only the names can tell whether somebody else takes the place.
// The name at the time of focus shares no word with the chosen one: phone '1' gives way to '2',
// and the days away are cleared.
it('brings number and food of whoever takes the place of somebody who was typed', async () => {
  addContact({ name: 'Rike Voss', phone: '2' })
  const onChange = vi.fn()
  const ivo = {
    id: 'i',
    name: 'Ivo Brandt',
    phone: '1',
    unavailablePeriods: [{ start: '2027-01-11', end: '' }],
  }
  const fields = (name: string) => (
    <CrewPersonFields
      projectId="p"
      member={{ ...ivo, name }}
      isNew={false}
      onChange={onChange}
      onDone={() => {}}
    />
  )
  const { rerender } = render(fields(ivo.name))
  await userEvent.click(screen.getByLabelText('Name'))
  // Stands for typing, as the field shows the name it is given. The click before it has already
  // stored the old name for the comparison.
  rerender(fields('Rik'))
  await userEvent.click(screen.getByRole('option', { name: /Rike Voss/ }))
  expect(onChange).toHaveBeenLastCalledWith(
    expect.objectContaining({ name: 'Rike Voss', phone: '2', unavailablePeriods: undefined }),
  )
})

// The crew member's name differs from that of their contact, so only the contact id shows that
// they are already here. A comparison by name alone would offer them again.
it('offers whoever is not in the crew yet before anybody types', async () => {
  const [kim] = ['Kim Sol', 'Yara Bent'].map((name) => addContact({ name }).id)
  addContact({ name: 'Nordlicht Verleih', type: 'company' })
  const crew = [{ id: 'k', name: 'Kim', ...(kim && { contactId: kim }) }]
  addRecord(projects, { id: 'gold', name: 'Gold day', categories: [], temporaryGear: [], crew })
  // `isNew` focuses the name field, and focus opens the suggestions, so no click is needed. An
  // empty name leads to the list of those still missing instead of a ranked search.
  render(
    <CrewPersonFields projectId="gold" member={{ id: 'n' }} isNew onChange={() => {}} onDone={() => {}} />,
  )
  const offered = screen.getAllByRole('option').map(({ textContent }) => textContent)
  expect(offered).toContain('Yara Bent')
  expect(offered).not.toContain('Kim Sol')
  expect(offered).not.toContain('Nordlicht Verleih')
})

// The linked contact is known only through the project's embedded contacts, which still give the
// name to compare with on blur.
it('gives whoever is typed over somebody no contact of theirs, also where it stands in a colleague’s address book', async () => {
  const embeddedContacts = [{ id: 'theirs', name: 'Ivo Brandt' }]
  addRecord(projects, { id: 'shared', name: 'Volta', categories: [], temporaryGear: [], embeddedContacts })
  // Renders the row with the name as if already typed, then enters and leaves the field. Each call
  // has one argument, so flat() gives the list of reported changes, and an empty list means that
  // nothing was reported.
  const leaveNameAs = async (name: string) => {
    const onChange = vi.fn()
    const member = { id: 'i', name, contactId: 'theirs', phone: '1' }
    const { unmount } = render(
      <CrewPersonFields {...{ projectId: 'shared', member, onChange }} isNew={false} onDone={() => {}} />,
    )
    await userEvent.click(screen.getByLabelText('Name'))
    await userEvent.tab()
    unmount()
    return onChange.mock.calls.flat()
  }
  // One shared word is enough to count as the same person under a new surname, so link and number
  // stay.
  expect(await leaveNameAs('Ivo Lind')).toEqual([])
  // No word in common: the link is cut, and phone '1' goes because it has not changed since the
  // row was rendered.
  expect(await leaveNameAs('Jana Falk')).toMatchObject([{ contactId: '', phone: '', dietary: undefined }])
})

/** The fields of a row that keeps what is typed. */
function Fields() {
  // Changes are merged into the row and handed back as props, as a real caller would do.
  const [member, setMember] = useState<CrewMember>({ id: 'm', name: '' })
  const change = (fields: Partial<CrewMember>) => setMember((before) => ({ ...before, ...fields }))
  return (
    <CrewPersonFields {...{ projectId: 'p', member }} isNew={false} onChange={change} onDone={() => {}} />
  )
}

it('takes the number of whoever was chosen by mistake away once another name is typed over theirs', async () => {
  addContact({ name: 'Mira Stolz', phone: '7' })
  render(<Fields />)
  const name = screen.getByLabelText('Name')
  const phone = screen.getByLabelText('Phone')
  await userEvent.type(name, 'Mira')
  await userEvent.click(screen.getByRole('option', { name: /Mira Stolz/ }))
  expect(phone).toHaveProperty('value', '7')
  // Clearing the name leaves the field focused, so link and number are still there. Only the Tab
  // below triggers the comparison, which finds no shared word and a phone that is still the '7'
  // brought along by the choice.
  await userEvent.clear(name)
  await userEvent.type(name, 'Piet Lund')
  await userEvent.tab()
  expect(phone).toHaveProperty('value', '')
})
