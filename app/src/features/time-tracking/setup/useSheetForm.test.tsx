import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord, updateRecord } from '@/core/records'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { rateOn } from '@/data/time-tracking'
import { appContexts } from '@/shared/contexts/appContexts'
import { useSheetForm } from './useSheetForm'

const user = vi.hoisted(() => ({ email: 'ivo.b@example.org', displayName: '' }))
vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getAuthState: () => ({ user }) }))

const { Provider } = appContexts.auth
const openForm = (sheet: TimesheetProject | null) =>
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

it.each([
  ['ivo.b', ''],
  ['Ivo Brandt', 'Ivo Brandt'],
])('begins a timesheet of an account named “%s” for “%s”', (account, name) => {
  user.displayName = account
  expect(openForm(null).current.form.crewMemberName).toBe(name)
})

it('pays days before the first one of a new rate as they were paid, however often it changes', () => {
  const { id } = addRecord(timesheetProjects, { name: 'Ufer', rate: { amount: 380, type: 'daily' } })
  const read = () => getRecord(timesheetProjects, id) as TimesheetProject
  const setRate = (amount: number, from: string | null) => {
    const form = openForm(read())
    act(() => form.current.setRate({ amount }))
    expect(form.current.isOtherRate).toBe(true)
    act(() => void form.current.save(from))
  }
  const paid = () => ['2026-10-31', '2026-11-01', '2026-12-01'].map((day) => rateOn(read(), day).amount)
  setRate(420, '2026-11-01')
  expect(paid()).toEqual([380, 420, 420])
  setRate(430, null) // a typing error
  expect(paid()).toEqual([380, 430, 430])
  setRate(500, '2026-12-01')
  expect(paid()).toEqual([380, 430, 500])
  setRate(600, '2026-11-01') // it was agreed earlier
  expect(paid()).toEqual([380, 600, 600])
})

it.each([
  ['a timesheet that was paid by the day', 'daily', 60],
  ['one that is paid by the week already, as before', 'weekly', undefined],
] as const)('lets a weekly rate in Austria cover 60 hours on %s', (_, type, covers) => {
  const { id } = addRecord(timesheetProjects, {
    name: 'Donau',
    agreementId: 'kv-filmberufe-2025',
    rate: { amount: 400, type },
  })
  const form = openForm(getRecord(timesheetProjects, id) ?? null)
  act(() => form.current.setRate({ amount: 2000, type: 'weekly' }))
  act(() => void form.current.save())
  expect(getRecord(timesheetProjects, id)?.rate?.coversHours).toBe(covers)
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

it('takes the rules of a colleague’s file, and neither their name nor an agreement that only they have', () => {
  const sheet = addRecord(timesheetProjects, { name: 'Ufer', crewMemberName: 'Bo Berg' })
  const form = openForm(sheet)
  act(() =>
    form.current.apply({
      crewMemberName: 'Ida Falk',
      agreementId: 'of Ida',
      customAgreementConfig: { standardDailyHours: 9 },
      rate: { amount: 400, type: 'daily' },
    }),
  )
  act(() => void form.current.save())
  expect(getRecord(timesheetProjects, sheet.id)).toMatchObject({
    crewMemberName: 'Bo Berg',
    agreementId: '__none__',
    customAgreementConfig: { standardDailyHours: 9 },
    rate: { amount: 400 },
  })
})
