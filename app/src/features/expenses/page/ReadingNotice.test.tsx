/*
 * Checks which notices a draft with an e-invoice gets, depending on whose VAT ID stands on it.
 * Each case sets the company's own ID, adds an expense with the ID of a seller or a buyer, and
 * looks for the wording on the screen.
 */
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { patchProfile } from '@/core/companies'
import { addRecord, loadRecords } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import { ReadingNotice } from './ReadingNotice'

const eInvoice = { format: 'cii' }

it.each([
  ['DE 123456789', true],
  ['DE987654321', false],
])('tells that an e-invoice of %s is income, if that is oneself', async (sellerVatId, isOwn) => {
  await loadRecords(expenses)
  // The own ID is stored without a space, while the matching case prints one after DE: the
  // comparison has to see past that.
  patchProfile({ financials: { ustIdNr: 'DE123456789' } })
  const expense = addRecord(expenses, { vendor: 'Nordlicht', eInvoice: { ...eInvoice, sellerVatId } })
  render(<ReadingNotice expense={expense} />, { wrapper: MemoryRouter })
  expect(!!screen.queryByText(/so it’s income/)).toBe(isOwn)
})

it.each([
  ['DE 123456789', false],
  ['DE987654321', true],
])(
  'tells that an e-invoice for %s is somebody else’s, if that isn’t oneself',
  async (buyerVatId, isOther) => {
    await loadRecords(expenses)
    patchProfile({ financials: { ustIdNr: 'DE123456789' } })
    const signed = { ...eInvoice, buyerVatId, isSigned: true }
    const expense = addRecord(expenses, { vendor: 'Kranich', eInvoice: signed })
    render(<ReadingNotice expense={expense} />, { wrapper: MemoryRouter })
    // Only the notice about the buyer depends on the case. The one about the signature is expected
    // in both, beside the other or alone.
    expect(!!screen.queryByText(/made out to another buyer/)).toBe(isOther)
    expect(screen.getByText(/signature was not checked/)).toBeInTheDocument()
  },
)
