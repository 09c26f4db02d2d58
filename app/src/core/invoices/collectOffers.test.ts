import { expect, it } from 'vitest'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { ownedGear } from '@/data/records/ownedGear'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { addCompany, beginCompanies, getCompanies } from '../companies'
import { createProject } from '../projects'
import { addRecord, loadRecords } from '../records'
import { billingOfSource, createInvoice, readOffers, readSourceChanges } from '.'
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

it('bills gear that a colleague has asked for once, from their project or by its rental, at the agreed price', async () => {
  await loadBillingRecords()
  const { id: ownedGearItemId } = addRecord(ownedGear, { name: 'HMI', quantity: 2, list_price_per_day: 95 })
  const lent = { id: 'a', type: 'shared_connected_crew', _sharedFromUserId: 'pavel', ownedGearItemId }
  const row = { id: 'i', name: 'HMI', quantity: 2, providerAssignments: [{ ...lent, quantity: 2 }] }
  const days = { start: '2026-03-02', end: '2026-03-04' }
  const { id } = createProject({
    categories: [{ id: 'g', name: 'Light', items: [row] }],
    shootSchedule: { prepPeriods: [], shootingPeriods: [days], returnDays: [] },
  })
  const offer = async () => (await readOffers({ id: 'new', linkedProjectId: id }, id)).groups[0]?.offers[0]
  const lend = (start_date: string, end_date: string) =>
    addRecord(rentalTransactions, {
      gear_request_id: start_date,
      gear_request_project_id: id,
      status: 'accepted',
      start_date,
      end_date,
      items: [{ id: 'l', gear_id: ownedGearItemId, name: 'HMI', quantity: 2, price: 90 }],
    })
  const rental = lend(days.start, days.end)
  expect(await offer()).toMatchObject({ amount: 540 })
  const answer = await createInvoice(`subrental:${rental.id}`)
  if (!('invoice' in answer)) throw new Error('Nothing was billed')
  addRecord(invoices, answer.invoice)
  expect(await offer()).toMatchObject({ billedOn: { invoice: { id: answer.invoice.id } } })

  // They ask for it once more, for another month.
  const again = lend('2026-04-02', '2026-04-04')
  const isOpen = async ({ id: of }: typeof rental) => (await billingOfSource(`subrental:${of}`)).isOpen
  expect([await isOpen(rental), await isOpen(again)]).toEqual([false, true])
  addRecord(invoices, {
    linkedProjectId: id,
    leistungsdatumStart: days.start,
    leistungsdatumEnd: days.end,
    lineItems: [{ id: 'x', unit: 'day', quantity: 6, sourceRef: { kind: 'gear', id: 'a' } }],
  })
  expect(await isOpen(again)).toBe(true)
})

it('proposes no more of gear on the copy of an invoice, as the first one has it all', async () => {
  await loadBillingRecords()
  const { id: ownedGearItemId } = addRecord(ownedGear, { name: 'Panel', quantity: 1, list_price_per_day: 60 })
  const own = { id: 'a', type: 'owned_user', ownedGearItemId }
  const row = { id: 'i', name: 'Panel', quantity: 1, providerAssignments: [own] }
  const days = { start: '2026-03-02', end: '2026-03-05' }
  const { id: linkedProjectId } = createProject({
    categories: [{ id: 'g', name: 'Light', items: [row] }],
    shootSchedule: { prepPeriods: [], shootingPeriods: [days], returnDays: [] },
  })
  const line = (quantity: number) => ({
    id: `${quantity} days`,
    description: 'Panel',
    quantity,
    unitPrice: 60,
    linkedProjectId,
    sourceRef: { kind: 'gear', id: 'a' },
  })
  addRecord(invoices, { linkedProjectId, status: 'sent', lineItems: [line(3), line(1)] })
  const copy = addRecord(invoices, { linkedProjectId, status: 'draft', lineItems: [line(1)] })
  expect(await readSourceChanges(copy)).toEqual([])
})
