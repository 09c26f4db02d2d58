/*
 * Runs the sorting dialog against the real record and company stores, without mocks, and reads the
 * saved expenses back. Two companies get a till that differs in nothing but its company, so the
 * test can tell whether an expense ends up with the till of its new company.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { addCompany, beginCompanies, chooseCompany, getCompanies } from '@/core/companies'
import { addRecord, getRecord, loadRecords } from '@/core/records'
import { cashRegisters } from '@/data/records/cashRegisters'
import { expenses } from '@/data/records/expenses'
import { BulkActions } from './BulkActions'

it('moves several drafts to another company at once, with the till from which they were paid', async () => {
  const user = userEvent.setup()
  await loadRecords(expenses)
  await beginCompanies()
  const { defaultCompanyId: own } = getCompanies()
  const { id: nord } = addCompany({ name: 'Nord Verleih', numbering: {} })
  // Sets the company explicitly, so that the outcome does not hang on what adding one does to the
  // choice.
  chooseCompany(own)
  const till = { name: 'Till', openingBalance: 0, openingBalanceDate: '2027-01-01', currency: 'EUR' } as const
  const [before, after] = [own, nord].map((companyId) =>
    addRecord(cashRegisters, { ...till, status: 'active', companyId }),
  )
  // One draft was paid from a till and one was not: the second must come out without a till
  // instead of being given one.
  const selected = [before?.id, undefined].map((cashRegisterId) =>
    addRecord(expenses, { status: 'draft', companyId: own, cashRegisterId }),
  )
  render(<BulkActions selected={selected} onExport={() => {}} onDone={() => {}} />)
  await user.click(screen.getByRole('button', { name: 'Category and project' }))
  await user.click(screen.getByLabelText('Company'))
  await user.click(await screen.findByRole('option', { name: 'Nord Verleih' }))
  await user.click(screen.getByRole('button', { name: 'Save' }))
  expect(selected.map(({ id }) => getRecord(expenses, id))).toMatchObject([
    { companyId: nord, cashRegisterId: after?.id },
    { companyId: nord, cashRegisterId: undefined },
  ])
})
