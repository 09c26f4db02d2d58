/*
 * Puts one worked day on a timesheet at 600 and signs a contract that pays 300, then answers the
 * notice with “Yes” or “No”. The answer must make its question vanish and change the sheets.
 * Running the action of the newest toast must then leave one sheet at 600 and bring the question
 * back.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addContract } from '@/core/contracts'
import { createProject } from '@/core/projects'
import { addRecord, getRecords, updateRecord, useRecord } from '@/core/records'
import { contracts } from '@/data/records/contracts'
import { timeEntries } from '@/data/records/timeEntries'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { toastStore } from '@/shared/services/showToast'
import { ContractNotices } from './ContractNotices'

vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getCurrentUid: () => 'ivo' }))
vi.mock('@/data/sync/listeners/initialLoads', () => ({ hasFetchedAll: () => true }))

/**
 * The sheet is read through the hook, so an answer or its undo redraws the notices without a new
 * render call.
 */
const Notices = ({ id }: { id: string }) => (
  <ContractNotices
    sheet={useRecord(timesheetProjects, id) as TimesheetProject}
    entries={[]}
    onSetUp={() => {}}
  />
)

// “Yes” turns the one sheet from 600 to 300; “No” leaves it at 600 and adds a second one at 300.
it.each([
  ['Yes', [300]],
  ['No', [600, 300]],
])('asks again once “%s” was taken back, with the pay of before', (answer, rates) => {
  const { id: linkedProjectId } = createProject({ name: 'Hafenlicht' })
  const { id } = addRecord(timesheetProjects, { linkedProjectId, rate: { amount: 600 } })
  const times = { callTime: '08:00', wrapTime: '18:00' }
  addRecord(timeEntries, { timesheetProjectId: id, date: '2026-12-07', ...times })
  const contract = addContract(linkedProjectId, { language: 'de', tariffId: '__none__' })
  if (!contract) throw new Error('No contract')
  const formData = { ...contract.formData, compensation: { dayRate: 300 } }
  // The contractor has the uid that the mock above gives for the current person.
  updateRecord(contracts, contract.id, { status: 'fully_signed', contractorUid: 'ivo', formData })
  const paid = () =>
    getRecords(timesheetProjects)
      .filter((sheet) => sheet.linkedProjectId === linkedProjectId)
      .map(({ rate }) => rate?.amount)

  render(<Notices id={id} />)
  fireEvent.click(screen.getByText(answer))
  expect([paid(), screen.queryByText(answer)]).toEqual([rates, null])
  // Were there no toast or action, nothing would run here, and the rates expected next would not
  // match.
  act(() => toastStore.getState().at(-1)?.action?.onClick())
  expect(paid()).toEqual([600])
  expect(screen.getByText(answer)).toBeTruthy()
})
