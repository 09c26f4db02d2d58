import { beforeEach, expect, it } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { buildInvoiceRecord } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import { preferences } from '@/data/records/preferences'
import { syncEngineState } from '@/data/sync'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import { addRecord, getLoaded, getSingle, loadRecords, removeRecord } from '../records'
import { replaceAppState } from '../state'
import { addSchedule, deleteSchedule, readSourceChanges, updateSchedule, writeDueInvoices } from '.'

beforeEach(async () => {
  replaceAppState(createEmptyState())
  await loadRecords(invoices)
})

/** Long lists have no order of their own. */
const inOrder = () =>
  getLoaded(invoices).toSorted((a, b) => ((a.invoiceDate ?? '') < (b.invoiceDate ?? '') ? -1 : 1))
const schedules = () => getSingle(preferences).recurringInvoices ?? []

it('writes each draft once, also after its source is gone and on a second device', async () => {
  const { sourcePayload: _, ...source } = buildInvoiceRecord({
    companyId: 'nord',
    invoicePayload: { items: [{ id: 'l', quantity: 1, unitPrice: 100, taxRate: 19 }] },
  })
  addRecord(invoices, source)
  const schedule = addSchedule(source, { startDate: '2026-01-31' })
  removeRecord(invoices, source.id)
  const before = schedules()
  expect([await writeDueInvoices('2026-03-01'), await writeDueInvoices('2026-03-01')]).toEqual([2, 0])
  expect(inOrder()).toMatchObject([
    { invoiceDate: '2026-01-31', companyId: 'nord', total: 119, status: 'draft' },
    { invoiceDate: '2026-02-28', recurringScheduleId: schedule.id },
  ])
  expect(schedules()).toMatchObject([{ nextRunDate: '2026-03-31', occurrenceCount: 2 }])

  // Another device knows nothing of that yet.
  updateSchedule(schedule.id, before[0] ?? {})
  expect(await writeDueInvoices('2026-03-01')).toBe(0)
  expect(schedules()).toMatchObject([{ nextRunDate: '2026-03-31', occurrenceCount: 2 }])
  deleteSchedule(schedule.id)
  expect([schedules(), getLoaded(invoices).length]).toEqual([[], 2])
})

it('writes no draft of a schedule that another device has ended while this one was away', async () => {
  const schedule = addSchedule(buildInvoiceRecord({ companyId: 'nord', invoicePayload: { items: [] } }), {
    startDate: '2026-01-31',
  })
  syncEngineState.isProcessingOutbox = true
  const count = writeDueInvoices('2026-03-01')
  await new Promise((resolve) => setTimeout(resolve))
  deleteSchedule(schedule.id)
  syncEngineState.isProcessingOutbox = false
  updatePublicStatus()
  expect(await count).toBe(0)
})

it('asks about no source of a repeated invoice, whatever became of it', async () => {
  const line = { id: 'l', quantity: 1, unitPrice: 500, taxRate: 19, manualOverride: false }
  const rented = { ...line, sourceRef: { kind: 'subrental', id: 'deleted since' } }
  const source = buildInvoiceRecord({ invoicePayload: { items: [rented] } })
  expect(await readSourceChanges(source)).toMatchObject([{ here: 500, now: 0 }])
  addSchedule(source, { startDate: '2026-01-31' })
  await writeDueInvoices('2026-03-01')
  expect(await Promise.all(inOrder().map(readSourceChanges))).toEqual([[], []])
})
