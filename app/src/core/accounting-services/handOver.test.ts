import { expect, it } from 'vitest'
import { customerQuotes } from '@/data/records/customerQuotes'
import { invoices } from '@/data/records/invoices'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { patchProfile } from '../companies'
import { createProject } from '../projects'
import { addRecord, loadRecords, updateRecord } from '../records'
import { setPreferences } from '../state'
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
  expect(await draftsOfProject(linkedProjectId, 'invoice')).toEqual({
    drafts: [],
    leftOut: ['CHF'],
    maybeSold: [],
  })
  updateRecord(timesheetProjects, 'sheet', { rate })
  setPreferences({ currency: 'CHF' })
  expect(await draftsOfProject(linkedProjectId, 'quotation')).toEqual({
    drafts: [],
    leftOut: ['CHF'],
    maybeSold: [],
  })
  setPreferences({ currency: null })

  const line = { id: 'l', description: 'Work', quantity: 2, unitPrice: 320, taxRate: 19 }
  const globalDiscount = { type: 'percent', value: 10 } as const
  const draft = { status: 'draft', linkedProjectId, lineItems: [line], globalDiscount } as const
  addRecord(invoices, { ...draft, lineItems: [{ ...line, timeEntryIds: ['2026-03-02', '2026-03-03'] }] })
  expect(await sumsAs('invoice')).toEqual([576])
})

it.each([
  ['nothing', 0, [960], true],
  ['nothing, though its typed line names nobody', 0, [960], false],
  ['two days', 2, [320], true],
  ['all', 3, [], true],
])(
  'hands over what is left of an order where invoices have %s of it',
  async (_, billedDays, sums, isNamed) => {
    await Promise.all([loadRecords(invoices), loadRecords(customerQuotes)])
    const { id: projectId } = createProject({ name: 'Ufer' })
    const rate = { amount: 320, type: 'daily' } as const
    const sheet = { role: '1st AC', agreementId: '__none__', linkedProjectId: projectId, rate }
    const { id } = addRecord(timesheetProjects, { ...sheet, conditions: { mealPenalties: false } })
    const days = ['2026-03-02', '2026-03-03', '2026-03-04'].map((date) => {
      const hours = { dayType: 'SHOOT', callTime: '09:00', wrapTime: '17:00' }
      return addRecord(timeEntries, { date, timesheetProjectId: id, ...hours }).id
    })
    const sold = {
      description: '1st AC',
      quantity: 3,
      unitPrice: 320,
      unit: 'Tag',
      ...(isNamed && { sourceRef: { kind: 'crew', id: 'me' } }),
    }
    addRecord(customerQuotes, {
      projectId,
      status: 'accepted',
      crewLines: [{ id: 'me', role: '1st AC', dayRate: 320, days: 3, isMe: true }],
      lineItems: [{ id: 'l', kind: 'regular', ...sold }],
    })
    const timeEntryIds = days.slice(0, billedDays)
    const line = { id: 'l', quantity: billedDays, unitPrice: 320, timeEntryIds }
    addRecord(invoices, { status: 'sent', linkedProjectId: projectId, lineItems: billedDays ? [line] : [] })
    const { drafts, maybeSold } = await draftsOfProject(projectId, 'invoice')
    expect(drafts.map(({ subtotal }) => subtotal)).toEqual(sums)
    // Whoever hands over sees which days stay behind, and can take one along.
    const left = maybeSold.flatMap(({ offers }) => offers.map(({ key }) => key))
    expect(left).toEqual(isNamed ? [] : days.map((day) => `timeEntry:${day}`))
    const withOne = await draftsOfProject(projectId, 'invoice', new Set(left.slice(-1)))
    expect(withOne.drafts.map(({ subtotal }) => subtotal)).toEqual(isNamed ? sums : [960, 320])
  },
)

it.each([
  ['charged none', true, 0],
  ['charged it', false, 19],
])(
  'hands over work with the VAT of its days where the business %s then',
  async (_, wasSmallBusiness, rate) => {
    const vatChanges = [{ day: '2021-01-01', wasSmallBusiness }]
    patchProfile({ financials: { isKleinunternehmer: !wasSmallBusiness, vatChanges } })
    const shootingPeriods = [{ start: '2020-03-02', end: '2020-03-02' }]
    const shootSchedule = { prepPeriods: [], shootingPeriods, returnDays: [] }
    const { id: linkedProjectId } = createProject({ name: 'Ufer', shootSchedule })
    const terms = { agreementId: '__none__', rate: { amount: 320, type: 'daily' } } as const
    const sheet = addRecord(timesheetProjects, { ...terms, role: '1st AC', linkedProjectId })
    const day = { date: '2020-03-02', dayType: 'SHOOT', callTime: '09:00', wrapTime: '17:00' }
    addRecord(timeEntries, { timesheetProjectId: sheet.id, ...day })
    const { drafts } = await draftsOfProject(linkedProjectId, 'invoice')
    expect(drafts.map(({ taxRate }) => taxRate)).toEqual([rate])
  },
)
