import { expect, it } from 'vitest'
import { addCompany, beginCompanies, chooseCompany, getCompanies, patchProfile } from '@/core/companies'
import { createInvoice } from '@/core/invoices'
import { createQuote } from '@/core/quotes'
import { getRecord } from '@/core/records'
import { closeNote, createSubrental } from '@/core/rental'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { buildNoteSheet } from '@/data/rental'
import { translate as t } from '@/i18n'
import { collectHandoverNote } from './collectHandoverNote'

const delivery = { kind: 'delivery' } as const
const ownerOn = (id: string) => {
  const sheet = buildNoteSheet(getRecord(rentalTransactions, id) as RentalTransaction, delivery, new Map())
  return collectHandoverNote(delivery, sheet, t).owner.name
}

it('goes on naming on a signed note who lent the gear then', () => {
  const { id } = createSubrental({ items: [{ id: 'lens', name: 'Velden 50', quantity: 1 }] })
  patchProfile({ companyName: 'Tilda Arens' })
  closeNote(id, delivery, undefined)
  patchProfile({ companyName: 'Arens Verleih GmbH' })
  expect(ownerOn(id)).toBe('Tilda Arens')
})

it('names and bills as the company that lends the gear, whichever books are open', async () => {
  await beginCompanies()
  const { id: companyId } = addCompany({ name: 'Lumenhaus GmbH', numbering: {} })
  const { id } = createSubrental({ items: [{ id: 'lens', name: 'Velden 50', quantity: 1 }] })
  chooseCompany(getCompanies().defaultCompanyId)
  expect(ownerOn(id)).toBe('Lumenhaus GmbH')
  expect(await createInvoice(`subrental:${id}`)).toMatchObject({ invoice: { companyId } })
  expect(await createQuote(`subrental:${id}`)).toMatchObject({ quote: { companyId } })
})
