/*
 * Puts one invoice per case into the books and checks whether PriceStep locks the currency of the
 * rental it is linked to.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addRecord, loadRecords } from '@/core/records'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { PriceStep } from './PriceStep'
import type { SubrentalValues } from './subrentalValues'

const Form = ({ id }: { id: string }) => {
  const form = useDraft<SubrentalValues>({ id }, { name: null, save: () => true })
  return <PriceStep form={form} sold={null} />
}

it.each<[string, Partial<Invoice>, boolean]>([
  ['a draft', { status: 'draft' }, false],
  ['an invoice', { status: 'sent' }, true],
  ['a canceled invoice', { status: 'cancelled' }, false],
])('fixes the currency with the invoice: %s in the books', async (name, fields, isFixed) => {
  // Has to come first: PriceStep counts invoices that aren't loaded as none.
  await loadRecords(invoices)
  // The name of the case doubles as the rental's id, so invoices of earlier cases belong to other
  // rentals.
  addRecord(invoices, { linkedSubrentalId: name, ...fields } as Invoice)
  render(<Form id={name} />)
  expect(screen.getByLabelText('Currency').hasAttribute('disabled')).toBe(isFixed)
})
