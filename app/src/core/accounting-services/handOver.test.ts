import { expect, it } from 'vitest'
import { invoices } from '@/data/records/invoices'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { createProject } from '../projects'
import { addRecord, loadRecords, updateRecord } from '../records'
import { draftsOfProject } from './handOver'

it('hands over as an invoice what was worked and is not billed, and a draft as it was written', async () => {
  await loadRecords(invoices)
  const { id: linkedProjectId } = createProject({
    name: 'Ufer',
    crew: [{ id: 'ac', role: '1st AC', dayRate: 320 }],
    shootSchedule: {
      prepPeriods: [],
      shootingPeriods: [{ start: '2026-03-02', end: '2026-03-04' }],
      returnDays: [],
    },
  })
  const rate = { amount: 320, type: 'daily' } as const
  const conditions = { mealPenalties: false }
  const sheet = { id: 'sheet', agreementId: '__none__', role: '1st AC', linkedProjectId, rate }
  addRecord(timesheetProjects, { ...sheet, conditions })
  for (const date of ['2026-03-02', '2026-03-03', '2026-03-04']) {
    const day = { date, dayType: 'SHOOT', callTime: '09:00', wrapTime: '17:00' }
    addRecord(timeEntries, { id: date, timesheetProjectId: 'sheet', ...day })
  }
  const sumsAs = async (kind: 'invoice' | 'quotation') =>
    (await draftsOfProject(linkedProjectId, kind)).drafts.map(({ subtotal }) => subtotal)
  expect([await sumsAs('invoice'), await sumsAs('quotation')]).toEqual([[960], [960]])
  updateRecord(timesheetProjects, 'sheet', { rate: { ...rate, currency: 'CHF' } })
  expect(await draftsOfProject(linkedProjectId, 'invoice')).toEqual({ drafts: [], leftOut: ['CHF'] })
  updateRecord(timesheetProjects, 'sheet', { rate })

  const line = { id: 'l', description: 'Work', quantity: 2, unitPrice: 320, taxRate: 19 }
  const globalDiscount = { type: 'percent', value: 10 } as const
  const draft = { status: 'draft', linkedProjectId, lineItems: [line], globalDiscount } as const
  addRecord(invoices, { ...draft, lineItems: [{ ...line, timeEntryIds: ['2026-03-02', '2026-03-03'] }] })
  expect(await sumsAs('invoice')).toEqual([576])
})
