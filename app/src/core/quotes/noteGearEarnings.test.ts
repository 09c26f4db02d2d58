import { beforeEach, expect, it } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { customerQuotes } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { ownedGear } from '@/data/records/ownedGear'
import { preferences } from '@/data/records/preferences'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { timelineEvents } from '@/data/records/timelineEvents'
import { createProject } from '../projects'
import { addRecord, getRecord, getRecords, loadRecords, updateRecord, updateSingle } from '../records'
import { replaceAppState } from '../state'
import { noteGearEarnings } from './noteGearEarnings'

beforeEach(async () => {
  replaceAppState(createEmptyState())
  await Promise.all([loadRecords(customerQuotes), loadRecords(invoices)])
})

it('notes what gear has earned that a project has billed without a quote', async () => {
  addRecord(ownedGear, { id: 'monitor', label: 'Monitor' })
  const providerAssignments = [{ id: 'row', type: 'owned_user' as const, ownedGearItemId: 'monitor' }]
  const items = [{ id: 'm', name: 'Monitor', quantity: 1, providerAssignments }]
  const project = createProject({
    name: 'Ufer',
    categories: [{ id: 'c', name: 'Monitors', notes: '', items }],
  })
  const invoice = addRecord(invoices, {
    status: 'paid',
    invoiceDate: '2026-03-01',
    linkedProjectId: project.id,
    lineItems: [{ id: 'l', quantity: 2, unitPrice: 70, sourceRef: { kind: 'gear', id: 'row' } }],
  })
  await noteGearEarnings([invoice])
  expect(getRecords(timelineEvents)).toMatchObject([{ owned_gear_id: 'monitor', revenue: 140 }])
})

it.each([
  ['of a project', 'ufer', ['alexa 300 ufer', 'lens 100 ufer']],
  ['that counts by itself', undefined, []],
])('notes what gear has earned with the invoice of a sub-rental %s', async (_, linked_project_id, earned) => {
  const items = [
    { id: 'a', gear_id: 'alexa', price: 150 },
    { id: 'l', gear_id: 'lens', price: 50 },
  ]
  const { id } = addRecord(rentalTransactions, { linked_project_id, items })
  const lineItems = items.map((item) => ({
    id: item.id,
    quantity: 2,
    unitPrice: item.price,
    sourceRef: { kind: 'subrental', id },
  }))
  await noteGearEarnings([addRecord(invoices, { status: 'paid', linkedSubrentalId: id, lineItems })])
  const events = getRecords(timelineEvents)
  expect(events.map((event) => [event.owned_gear_id, event.revenue, event.project_id].join(' '))).toEqual(
    earned,
  )
})

it('notes at gear that joined a job what its own invoice has paid for it', async () => {
  const items = [
    { id: 'a', gear_id: 'alexa', price: 150 },
    { id: 'l', gear_id: 'lens', price: 50 },
  ]
  const { id } = addRecord(rentalTransactions, { linked_project_id: 'ufer', items })
  const rentedItem = { lineId: 'l', gearId: 'lens', quantity: 1 }
  const lineItems = [
    { id: 'l', quantity: 2, unitPrice: 50, sourceRef: { kind: 'subrental', id }, rentedItem },
  ]
  await noteGearEarnings([addRecord(invoices, { status: 'paid', linkedSubrentalId: id, lineItems })])
  const earned = getRecords(timelineEvents).map((event) => [event.owned_gear_id, event.revenue])
  expect(earned).toEqual([['lens', 100]])
})

it('notes what gear has earned with a paid invoice, and takes it back with the payment', async () => {
  const line = (id: string, unitPrice: number) => ({ id, quantity: 1, unitPrice, taxRate: 19 })
  addRecord(customerQuotes, {
    id: 'quote',
    lineItems: [{ ...line('camera', 1000), gearRef: { kind: 'ownedGear', id: 'alexa' } }, line('work', 600)],
  } as Parameters<typeof addRecord<{ id: string }>>[1])
  addRecord(invoices, {
    id: 'invoice',
    status: 'paid',
    invoiceDate: '2026-03-01',
    sourceRefs: [{ kind: 'quote', id: 'quote' }],
    lineItems: [line('camera', 1000), line('work', 600)],
    globalDiscount: { type: 'percent', value: 10 },
  } satisfies Invoice)
  const earned = () => getRecords(timelineEvents).map((event) => [event.owned_gear_id, event.revenue])
  const note = () => noteGearEarnings([getRecord(invoices, 'invoice') as Invoice])
  await note()
  await note()
  expect(earned()).toEqual([['alexa', 900]])
  const half = { ...line('half', -450), sourceRef: { kind: 'invoiceLineSum', id: 'camera' }, lineNet: -450 }
  const credit = { status: 'finalized', isCreditNote: true, creditsInvoiceId: 'invoice' } as const
  await noteGearEarnings([addRecord(invoices, { ...credit, lineItems: [half] })])
  expect(earned()).toEqual([['alexa', 450]])
  updateRecord(invoices, 'invoice', { status: 'sent' })
  await note()
  expect(earned()).toEqual([])
})

it('notes what gear has earned in the money of its owner, and nothing that was billed in another one', async () => {
  updateSingle(preferences, (all) => ({ ...all, currency: 'CHF' }))
  const { id } = addRecord(rentalTransactions, {
    linked_project_id: 'ufer',
    items: [{ id: 'l', gear_id: 'lens', price: 100 }],
  })
  const lineItems = [{ id: 'l', quantity: 1, unitPrice: 100, sourceRef: { kind: 'subrental', id } }]
  const [francs, euros] = ['CHF', 'EUR'].map((currency) =>
    addRecord(invoices, { status: 'paid', linkedSubrentalId: id, lineItems, currency }),
  ) as [Invoice, Invoice]
  await noteGearEarnings([francs, euros])
  const earned = new Map(getRecords(timelineEvents).map((event) => [event.invoice_id, event.revenue]))
  expect([francs, euros].map((invoice) => earned.get(invoice.id))).toEqual([100, 0])
})

it.each([
  ['a payment came short by a few cents', 118.6, -0.34, -0.4, [100]],
  ['nobody has paid', 0, -100, -119, []],
])(
  'notes what gear has earned where %s and the rest was credited',
  async (_, paidAmount, net, total, earned) => {
    addRecord(ownedGear, { id: 'lens' })
    const items = [{ id: 'l', gear_id: 'lens', price: 100 }]
    const rental = addRecord(rentalTransactions, { linked_project_id: 'ufer', items })
    const line = { quantity: 1, taxRate: 19 }
    const invoice = addRecord(invoices, {
      status: paidAmount ? 'partially_paid' : 'sent',
      linkedSubrentalId: rental.id,
      lineItems: [{ ...line, id: 'lens', unitPrice: 100, sourceRef: { kind: 'subrental', id: rental.id } }],
      total: 119,
      paidAmount,
    })
    const id = paidAmount ? 'other' : 'lens'
    addRecord(invoices, {
      status: 'finalized',
      isCreditNote: true,
      creditsInvoiceId: invoice.id,
      lineItems: [{ id: 'c', quantity: 1, lineNet: net, sourceRef: { kind: 'invoiceLineSum', id } }],
      total,
    })
    await noteGearEarnings([invoice])
    expect(getRecords(timelineEvents).map(({ revenue }) => revenue)).toEqual(earned)
  },
)
