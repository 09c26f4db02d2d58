import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addRecord } from '@/core/records'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { useProjectTimeSummary } from '.'

it('adds up the pay of a project as its timesheets show it, each currency by itself', () => {
  const times = { date: '2026-02-11', callTime: '08:00', wrapTime: '18:00', pauseMinutes: 45 }
  addRecord(timesheetProjects, { linkedProjectId: 'p', rate: { amount: 700, currency: 'USD' } })
  for (const currency of [undefined, 'CHF']) {
    const rate = { amount: 480, currency }
    const sheet = addRecord(timesheetProjects, { linkedProjectId: 'p', rate })
    addRecord(timeEntries, { ...times, timesheetProjectId: sheet.id, perDiem: 28 })
  }
  const { result } = renderHook(() => useProjectTimeSummary('p'))
  expect(result.current).toMatchObject({
    pay: ['EUR', 'CHF'].map((currency) => ({ currency, earnings: 480, extras: 28 })),
    totals: { workDays: 2, netHours: 18.5 },
  })
})
