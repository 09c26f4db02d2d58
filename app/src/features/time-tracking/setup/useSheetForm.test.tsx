import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addRecord, getRecord, updateRecord } from '@/core/records'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { appContexts } from '@/shared/contexts/appContexts'
import { useSheetForm } from './useSheetForm'

const { Provider } = appContexts.auth
const openForm = (sheet: TimesheetProject) =>
  renderHook(() => useSheetForm(sheet), {
    wrapper: ({ children }) => <Provider value={{ auth: {} } as never}>{children}</Provider>,
  }).result

it('keeps the rate and the rules that another window has set since the form was opened', () => {
  const sheet = addRecord(timesheetProjects, { name: 'Ufer', rate: { amount: 480, type: 'daily' } })
  const form = openForm(sheet)
  act(() => {
    updateRecord(timesheetProjects, sheet.id, {
      rate: { amount: 520, type: 'daily' },
      conditions: { mileageRate: 0.5 },
    })
    form.current.set({ name: 'Kaltes Ufer' })
    form.current.setConditions({ longDayHours: 11 })
  })
  act(() => void form.current.save())
  expect(getRecord(timesheetProjects, sheet.id)).toMatchObject({
    name: 'Kaltes Ufer',
    rate: { amount: 520 },
    conditions: { mileageRate: 0.5, longDayHours: 11 },
  })
})

it('stores rules that are changed on a timesheet without any, as older versions have left it', () => {
  const sheet = addRecord(timesheetProjects, { name: 'Ufer' })
  const form = openForm(sheet)
  act(() => {
    form.current.setConditions({ longDayHours: 11 })
    form.current.rules.setField('nightSurchargePercent', 30)
  })
  act(() => void form.current.save())
  expect(getRecord(timesheetProjects, sheet.id)).toMatchObject({
    conditions: { longDayHours: 11, mileageRate: 0.3 },
    customAgreementConfig: { nightSurchargePercent: 30, standardDailyHours: 10 },
  })
})
