/*
 * Renders the budget page for a newly created project and checks two things: what typing into a
 * spent field does to the stored actuals, and how a row names the origin of its planned amount.
 * The first test reads the project back after each change, the second reads the text of the row.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { createProject, findProject, undo } from '@/core/projects'
import { addRecord } from '@/core/records'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import BudgetSection from './BudgetSection'

it('counts a typed surcharge once where the figure of the crew holds it, and gives it back when it is emptied', async () => {
  // The 600 for the crew hold the day of 400 and its Sunday surcharge of 50 percent, 200.
  const { id } = createProject({ budget: { surcharges: { sunday: 0 } }, billingActuals: { crew: 600 } })
  // A Sunday of 400, with 200 on top.
  addRecord(timesheetProjects, {
    id: 's',
    linkedProjectId: id,
    agreementId: '__none__',
    rate: { amount: 400, type: 'daily' },
    customAgreementConfig: { standardDailyHours: 10, overtimeTiersDaily: [], sundaySurchargePercent: 50 },
  })
  addRecord(timeEntries, {
    id: 'e',
    timesheetProjectId: 's',
    date: '2026-05-03',
    dayType: 'SHOOT',
    callTime: '09:00',
    wrapTime: '20:00',
    pauseMinutes: 60,
  })
  await act(async () =>
    render(
      <MemoryRouter>
        <BudgetSection projectId={id} />
      </MemoryRouter>,
    ),
  )
  const field = await screen.findByLabelText('Spent: Surcharge: Sunday')
  const spentAfter = (value: string) => {
    fireEvent.change(field, { target: { value } })
    const { crew, surcharges } = findProject(id)?.billingActuals ?? {}
    return [crew, surcharges]
  }
  // Each key is an edit of its own, yet the 200 leave the crew once, not three times.
  expect(['1', '18', '180'].map(spentAfter).at(-1)).toEqual([400, { sunday: 180 }])
  expect(spentAfter('')).toEqual([600, { sunday: 0 }])
  expect(spentAfter('200')).toEqual([400, { sunday: 200 }])
  // One undo takes back all five edits of the field, since they share a history key.
  undo()
  expect(findProject(id)?.billingActuals).toEqual({ crew: 600 })
})

it('calls no amount typed that came from a quote', async () => {
  const { id } = createProject({
    budget: { travel: 84, hotel: 90 },
    billingSettings: { taken: { travel: 84 } },
  })
  await act(async () =>
    render(
      <MemoryRouter>
        <BudgetSection projectId={id} />
      </MemoryRouter>,
    ),
  )
  const rowOf = (label: string) => screen.getByText(label).closest('.budget-row')?.textContent
  expect(rowOf('Travel')).toContain('Taken over')
  expect(rowOf('Hotel')).toContain('Typed')
})
