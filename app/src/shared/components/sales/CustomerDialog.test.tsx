/*
 * Drives the customer dialog with clicks and keys, then checks two places: the customer that the
 * paper would hold, and the contacts in the store. `Paper` stands in for the parent, merging what
 * the dialog reports and copying its state to `customer`. Each test loads the contacts before it
 * adds its own and renders, since the dialog looks people up there from its first render. Choosing
 * from the address book does nothing here, so what changes comes from typing, from the choices and
 * from "Done".
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { addContact, findContact, getContacts } from '@/core/contacts'
import { loadRecords } from '@/core/records'
import { contacts } from '@/data/records/contacts'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { CustomerDialog } from './CustomerDialog'

/**
 * Overwritten whenever `Paper` renders, so read it after an awaited step, not before.
 */
let customer: CustomerSnapshot = {}

/**
 * The dialog reports just the fields that changed, and "Done" may report twice in a row: the
 * country, then the contact. Merging into `before` keeps both.
 */
function Paper({ first = {} }: { first?: CustomerSnapshot }) {
  const [shown, setShown] = useState(first)
  customer = shown
  return (
    <CustomerDialog
      customer={shown}
      onChange={(fields) => setShown((before) => ({ ...before, ...fields }))}
      onChoose={() => {}}
      onClose={() => {}}
    />
  )
}

// Enter must not pick "Nordufer Film" for the name with one r more. After that it goes to the next
// address field that is still empty, so "20457" lands in the postal code and "Hamburg" in the
// city.
it('leads with Enter from a new name to its address, also when a contact is called nearly the same', async () => {
  await loadRecords(contacts)
  addContact({ name: 'Nordufer Film' })
  render(<Paper />)
  const { click, keyboard } = userEvent.setup()
  await click(screen.getByLabelText('Name or company'))
  await keyboard('Norduferr Film{Enter}Speicherweg 8{Enter}20457{Enter}Hamburg')
  expect(customer).toMatchObject({
    name: 'Norduferr Film',
    street: 'Speicherweg 8',
    postalCode: '20457',
    city: 'Hamburg',
  })
})

// Neither case has a contact id. A name given at the start makes the question open at once; with
// an empty one, typing does. "Done" then makes the contact, found by whichever of the two names is
// not empty.
it.each([
  ['somebody new', '', 'Erika Sommer'],
  ['a client whom only a project names', 'Jonte Sommer', ''],
])(
  'shows of %s whether they buy as a business, as fees of reminders follow from it',
  async (_, known, typed) => {
    await loadRecords(contacts)
    render(<Paper first={{ name: known }} />)
    const { click, keyboard } = userEvent.setup()
    await click(screen.getByLabelText('Name or company'))
    if (typed) await keyboard(typed)
    // Found without opening the fold, which shows that the question stands among the main fields.
    await click(screen.getByText('Private person'))
    await click(screen.getByRole('button', { name: 'Done' }))
    expect(getContacts().find(({ name }) => name === (known || typed))).toMatchObject({
      type: 'person',
      customerType: 'consumer',
    })
  },
)

// The answer goes to the contact at once, without "Done", because the question was still open.
// Whether it is open is worked out when the dialog mounts, hence the unmount and second render.
it('asks once of a known person whether they buy as a business', async () => {
  await loadRecords(contacts)
  const { id } = addContact({ name: 'Paula Rehm' })
  const { click } = userEvent.setup()
  const { unmount } = render(<Paper first={{ name: 'Paula Rehm', contactId: id }} />)
  await click(screen.getByText('Private person'))
  expect(findContact(id)?.customerType).toBe('consumer')
  unmount()
  render(<Paper first={{ name: 'Paula Rehm', contactId: id }} />)
  expect(screen.queryByText('Private person')).toBeNull()
  // The choice has moved into this fold, whose content is not rendered while it is closed.
  await click(screen.getByText(/^VAT ID, customer number/))
  await click(screen.getByText('Business'))
  // Once the question is settled, the choice changes the paper alone, and the contact stays a
  // consumer.
  expect(findContact(id)?.customerType, 'said of one paper').toBe('consumer')
})

// Both papers start without an address. A contact without one learns what was typed; one who has
// "Husum" keeps it, and the street in Kiel stays on the paper.
it.each([
  ['keeps the address that somebody adds later', {}, { street: 'Uferstr. 1', city: 'Kiel' }],
  ['leaves another address as it is', { city: 'Husum' }, { city: 'Husum' }],
])('%s for the next paper of a contact', async (_, known, expected) => {
  await loadRecords(contacts)
  const { id } = addContact({ name: 'Theater am Fluss', type: 'company', ...known })
  render(<Paper first={{ name: 'Theater am Fluss', contactId: id }} />)
  const { click, keyboard } = userEvent.setup()
  await click(screen.getByLabelText('Street and number'))
  await keyboard('Uferstr. 1{Enter}24103{Enter}Kiel')
  await click(screen.getByRole('button', { name: 'Done' }))
  expect(findContact(id)).toMatchObject(expected)
  // `toMatchObject` ignores additional fields, so a street wrongly added to the contact in Husum
  // would show up only here.
  expect(findContact(id)?.street).toBe('street' in expected ? expected.street : undefined)
})

it('remembers what is noted of a client whom only a project names, and makes no contact of one who is looked at', async () => {
  await loadRecords(contacts)
  const { click } = userEvent.setup()
  // Reads the contacts anew at each call, and as a list, so that a second Tidenhub would fail the
  // test too.
  const known = () => getContacts().filter(({ name }) => name === 'Tidenhub')
  const { unmount } = render(<Paper first={{ name: 'Tidenhub' }} />)
  // "Done" still fills in the home country, but that does not count as something noted, so no
  // contact is made.
  await click(screen.getByRole('button', { name: 'Done' }))
  expect(known()).toEqual([])
  unmount()
  render(<Paper first={{ name: 'Tidenhub' }} />)
  await click(screen.getByText('English'))
  await click(screen.getByRole('button', { name: 'Done' }))
  expect(known()).toMatchObject([{ customerLanguage: 'en' }])
  // The paper has to point to the new contact, or later changes would not reach it.
  expect(customer.contactId).toBe(known()[0]?.id)
})

it.each(['typed', 'pasted'])('gives nothing of a customer to whoever is %s in their place', async (way) => {
  await loadRecords(contacts)
  const { id } = addContact({ name: 'Donaulicht', vat_id: 'ATU12345675' })
  const first = { name: 'Donaulicht', contactId: id, city: 'Wien', countryCode: 'AT', ustIdNr: 'ATU12345675' }
  render(<Paper first={first} />)
  const { clear, click, paste, tripleClick, type } = userEvent.setup()
  const name = screen.getByLabelText('Name or company')
  // A name that is merely continued still means the same customer, so the contact and all fields
  // stay.
  await type(name, ' GmbH')
  expect(customer).toMatchObject({ ...first, name: 'Donaulicht GmbH' })
  if (way === 'typed') {
    await clear(name)
    await type(name, 'Jana Falk')
  } else {
    // Pasting over the selection replaces the name in a single change, with no empty field in
    // between.
    await tripleClick(name)
    await paste('Jana Falk')
  }
  await click(screen.getByRole('button', { name: 'Done' }))
  // Replacing the name empties the other fields. The country is "DE" and not empty because "Done"
  // fills in that of the issuer.
  expect(customer).toMatchObject({ name: 'Jana Falk', city: '', countryCode: 'DE', ustIdNr: '' })
  expect(findContact(customer.contactId ?? '')).toMatchObject({ name: 'Jana Falk' })
  expect(findContact(customer.contactId ?? '')?.vat_id).toBeUndefined()
})

it.each(['{Tab}', '{Escape}'])(
  'gives a daughter company no VAT ID of its mother, left with %s',
  async (key) => {
    await loadRecords(contacts)
    const mother = addContact({ name: 'Nordlicht Film AG', type: 'company', vat_id: 'DE136695976' })
    const first = { name: 'Nordlicht Film AG', contactId: mother.id, city: 'Kiel', ustIdNr: 'DE136695976' }
    render(<Paper first={first} />)
    const { click, type } = userEvent.setup()
    // Two backspaces remove "AG", and the rest makes "Nordlicht Film Austria GmbH". The beginning
    // stays, so this does not count as a replaced name, and the VAT ID has to be dropped
    // separately: when the name is taken as new, or at the latest on "Done". The city stays, since
    // people can see it.
    await type(screen.getByLabelText('Name or company'), `{Backspace}{Backspace}Austria GmbH${key}`)
    await click(screen.getByRole('button', { name: 'Done' }))
    expect(customer).toMatchObject({ name: 'Nordlicht Film Austria GmbH', city: 'Kiel', ustIdNr: '' })
    expect(findContact(customer.contactId ?? '')?.name).toBe('Nordlicht Film Austria GmbH')
    // The daughter gets a contact of her own; renaming the mother's would change whom her other
    // papers refer to.
    expect(findContact(mother.id)).toMatchObject({ name: 'Nordlicht Film AG', vat_id: 'DE136695976' })
  },
)

// The counterpart to the daughter company: "Nordlicht Film" becomes "Nordlicht Filmproduktion
// GmbH", which counts as the same company, so the number stays.
it('leaves a company its VAT ID whose name is written out', async () => {
  await loadRecords(contacts)
  const { id: contactId } = addContact({ name: 'Nordlicht Film', type: 'company', vat_id: 'DE136695976' })
  render(<Paper first={{ name: 'Nordlicht Film', contactId, city: 'Kiel', ustIdNr: 'DE136695976' }} />)
  const { click, type } = userEvent.setup()
  await type(screen.getByLabelText('Name or company'), 'produktion GmbH{Tab}')
  await click(screen.getByRole('button', { name: 'Done' }))
  expect(customer).toMatchObject({ name: 'Nordlicht Filmproduktion GmbH', ustIdNr: 'DE136695976' })
})
