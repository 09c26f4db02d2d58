import { expect, it } from 'vitest'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { addCompany, beginCompanies, getCompanies } from '../companies'
import { createProject } from '../projects'
import { addRecord, loadRecords } from '../records'
import { readOffers } from '.'
import { loadBillingRecords } from './billingRecords'

it('offers an invoice the receipts and down payments of its own company, not those of another one', async () => {
  await loadBillingRecords()
  await Promise.all([loadRecords(invoices), loadRecords(expenses)])
  const { id: linkedProjectId } = createProject({ name: 'Ufer' })
  addRecord(expenses, { id: 'old', linkedProjectId, amountEur: 10 })
  await beginCompanies()
  const { id: companyId } = addCompany({ name: 'Nord Verleih' })
  addRecord(expenses, { id: 'north', linkedProjectId, companyId, amountEur: 20 })
  const payment = { linkedProjectId, isAbschlag: true, chainId: 'order', status: 'paid' } as const
  addRecord(invoices, { id: 'deposit', companyId, ...payment })
  const offersTo = async (owner: string) => {
    const { groups } = await readOffers({ id: 'new', linkedProjectId, companyId: owner }, linkedProjectId)
    return groups.flatMap(({ offers }) => offers.map(({ key }) => key))
  }
  expect(await offersTo(getCompanies().defaultCompanyId)).toEqual(['expense:old'])
  expect(await offersTo(companyId)).toEqual(['invoice:deposit', 'expense:north'])
})
