/*
 * Drives RenterStep through its fields, with contacts in the address book, and checks the values
 * of the draft after each change of renter. Both tests start from the same two lines, one with the
 * usual discount and one with an agreed discount.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { addRecord } from '@/core/records'
import { contacts } from '@/data/records/contacts'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { RenterStep } from './RenterStep'
import type { SubrentalValues } from './subrentalValues'

/**
 * Receives the values at each drawing, so its last call holds the newest ones.
 */
const shown = vi.fn<(values: SubrentalValues) => void>()
const line = (id: string, discount: number) => ({ id, price: 100, quantity: 1, discount })

function Form() {
  // The 0 equals the discount of a rental without a renter, so it may be replaced. The 30 matches
  // no contact in these tests and has to survive each change.
  const begun = { items: [line('usual', 0), line('agreed', 30)], tax_rate: 19, tax_treatment: 'standard' }
  const form = useDraft<SubrentalValues>(begun, { name: null, save: () => true })
  shown(form.values)
  return <RenterStep form={form} />
}

it('gives each renter who is chosen their own discount and tax, and leaves what was agreed', async () => {
  // Both have the same VAT ID, so the country is what sets their tax treatments apart.
  const company = { type: 'company' as const, vat_id: 'ATU12345675' }
  addRecord(contacts, { ...company, name: 'Donaulicht', countryCode: 'AT', rental_discount_percent: 5 })
  addRecord(contacts, { ...company, name: 'Fjordlys', countryCode: 'DE', rental_discount_percent: 10 })
  render(<Form />)
  const field = screen.getByRole('combobox', { name: 'Name or company' })
  for (const [name, discount, tax_treatment] of [
    ['Donaulicht', 5, 'reverse_charge'],
    ['Fjordlys', 10, 'standard'],
  ] as const) {
    // In the second round the line stands at 5 from the first renter. It becomes 10 just if that 5
    // is known as theirs and not as agreed.
    await userEvent.clear(field)
    await userEvent.type(field, `${name}{Enter}`)
    expect(shown.mock.lastCall?.[0]).toMatchObject({
      renter_name: name,
      tax_treatment,
      items: [{ discount }, { discount: 30 }],
    })
  }
})

it('takes address and terms of a renter away once somebody else is typed in their place', async () => {
  addRecord(contacts, {
    type: 'company',
    name: 'Nordkap Film',
    email: 'office@nordkap.test',
    phone: '0431 222',
    vat_id: 'ATU12345675',
    countryCode: 'AT',
    rental_discount_percent: 15,
  })
  render(<Form />)
  const field = screen.getByRole('combobox', { name: 'Name or company' })
  await userEvent.type(field, 'Nordkap Film{Enter}')
  // Differs from the contact's number now, so it counts as typed for this rental and must outlast
  // the contact.
  await userEvent.clear(screen.getByLabelText('Phone'))
  await userEvent.type(screen.getByLabelText('Phone'), '0170 1')
  // Adding to the name still means the same renter, so address and terms stay.
  await userEvent.type(field, ' GmbH')
  const renter = { renter_email: 'office@nordkap.test', renter_vat_id: 'ATU12345675' }
  expect(shown.mock.lastCall?.[0]).toMatchObject({ ...renter, items: [{ discount: 15 }, { discount: 30 }] })
  await userEvent.clear(field)
  await userEvent.type(field, 'Jana Falk')
  expect(shown.mock.lastCall?.[0]).toMatchObject({
    contact_id: null,
    renter_name: 'Jana Falk',
    renter_email: '',
    renter_vat_id: '',
    renter_contact: '0170 1',
    tax_treatment: 'standard',
    items: [{ discount: 0 }, { discount: 30 }],
  })
})
