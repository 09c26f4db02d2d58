import { expect, it, vi } from 'vitest'
import { createInvoice } from '@/core/invoices'
import { createProject, updateProject } from '@/core/projects'
import { addRecord, getRecord, getRecords, loadRecords, updateRecord } from '@/core/records'
import { deriveTariffTimesheetSettings } from '@/data/contracts'
import type { ContractFormData } from '@/data/records/contracts'
import { contracts } from '@/data/records/contracts'
import { customerQuotes } from '@/data/records/customerQuotes'
import { invoices } from '@/data/records/invoices'
import { timeEntries } from '@/data/records/timeEntries'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { basisOf, computeProjectEntries, earlierRatesUntil, isComputed } from '@/data/time-tracking'
import { addContract, addContractTimesheets, updateContract } from '.'
import { asDraft } from './contractStore'
import { contractQuestionOf, renewedPayOf } from './contractTimesheets'

vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getCurrentUid: () => 'ivo' }))
vi.mock('@/data/sync/listeners/initialLoads', () => ({ hasFetchedAll: () => true }))

it('pays a signed contract by the timesheet that its person keeps already, and a second one by its own', () => {
  const { id: projectId } = createProject({ name: 'Kaltes Ufer' })
  const own = addRecord(timesheetProjects, {
    name: 'Ufer',
    linkedProjectId: projectId,
    rate: { amount: 400 },
    conditions: { mileageRate: 0.4, breakDeduction: { enabled: true, minutes: 30, segmentRule: 'first' } },
  })
  const sign = (dayRate: number) => {
    const { id = '', formData } = addContract(projectId, { language: 'de', tariffId: '__none__' }) ?? {}
    if (!formData) throw new Error('No contract')
    updateContract(id, {
      status: 'fully_signed',
      contractorUid: 'ivo',
      formData: { ...formData, compensation: { ...formData.compensation, dayRate } },
    })
    addContractTimesheets()
    addContractTimesheets()
    return id
  }
  const rates = () => getRecords(timesheetProjects).map(({ name, rate }) => [name, rate?.amount])
  const first = sign(480)
  expect(getRecords(timesheetProjects)).toMatchObject([
    {
      id: own.id,
      name: 'Ufer',
      contractId: first,
      rate: { amount: 480 },
      conditions: { mileageRate: 0.4, breakDeduction: { minutes: 45, segmentRule: 'first' } },
    },
  ])
  sign(300)
  expect(rates()).toEqual([
    ['Ufer', 480],
    ['Kaltes Ufer', 300],
  ])

  // Whoever deletes it doesn't get another one.
  updateRecord(timesheetProjects, own.id, { deleted: true })
  addContractTimesheets()
  expect([rates().length, getRecords(contracts).length]).toEqual([2, 2])
})

function signContract(name: string, terms: Partial<ContractFormData>, tariffId = '__none__') {
  const { id: projectId } = createProject({ name })
  const { id = '', formData } = addContract(projectId, { language: 'de', tariffId }) ?? {}
  const sign = () => {
    if (!formData) throw new Error('No contract')
    updateContract(id, {
      status: 'fully_signed',
      contractorUid: 'ivo',
      formData: { ...formData, ...terms },
    })
    addContractTimesheets()
  }
  const sheets = () =>
    getRecords(timesheetProjects).filter(({ linkedProjectId }) => linkedProjectId === projectId)
  /** Signs other terms, as both sides do who made a draft of it again. */
  const signAnew = (changed: Partial<ContractFormData>) => {
    const contract = getRecord(contracts, id)
    if (!contract) throw new Error('No contract')
    updateContract(id, {
      ...asDraft({ ...contract, analogFile: 'scan' }),
      formData: { ...contract.formData, ...changed },
      status: 'fully_signed',
    })
    addContractTimesheets()
  }
  return { projectId, sign, signAnew, sheets }
}

const noteDays = (timesheetProjectId: string, dates: readonly string[]) =>
  dates.map((date) =>
    addRecord(timeEntries, {
      timesheetProjectId,
      date,
      dayType: 'SHOOT',
      callTime: '08:00',
      wrapTime: '18:00',
      pauseMinutes: 45,
    }),
  )

it.each([
  [true, [300]],
  [false, [600, 300]],
])('asks before a contract pays days otherwise that were noted before, and takes %s', (answer, rates) => {
  const { projectId, sign, sheets } = signContract('Hafenlicht', { compensation: { dayRate: 300 } })
  const own = addRecord(timesheetProjects, {
    name: 'Focus puller',
    linkedProjectId: projectId,
    rate: { amount: 600, type: 'daily' },
  })
  noteDays(own.id, ['2026-12-07', '2026-12-08'])
  sign()
  const question = contractQuestionOf(own)
  expect([sheets().length, question?.days]).toEqual([1, 2])
  question?.answer(answer)
  addContractTimesheets()
  expect(sheets().map(({ rate }) => rate?.amount)).toEqual(rates)
  expect(contractQuestionOf(own)).toBeNull()
})

it('asks before a contract that was signed late pays days for which a lower rate held', () => {
  const dates = ['2026-12-30', '2026-12-31', '2027-01-04']
  const { projectId, sign, sheets } = signContract('Nordlicht', {
    duration: shootOf(dates.slice(1)),
    compensation: { dayRate: 520 },
  })
  const own = addRecord(timesheetProjects, {
    linkedProjectId: projectId,
    rate: { amount: 520, type: 'daily' },
    earlierRates: [{ id: 'r', until: '2026-12-31', amount: 480, type: 'daily' }],
  })
  const days = noteDays(own.id, dates)
  sign()
  contractQuestionOf(own)?.answer(true)
  const pay = computeProjectEntries(sheets(), days, []).map((day) => isComputed(day) && day.totalEarnings)
  expect(pay).toEqual([480, 520, 520])
})

it('leaves a timesheet the public holidays of the place where the job is', () => {
  const { projectId, sign, signAnew, sheets } = signContract('Berlin', { compensation: { dayRate: 520 } })
  const own = addRecord(timesheetProjects, {
    linkedProjectId: projectId,
    country: 'DE',
    conditions: { holidayState: 'DE-BE' },
  })
  const keepsBerlin = () =>
    expect(sheets()).toMatchObject([{ id: own.id, conditions: { holidayState: 'DE-BE' } }])
  sign()
  keepsBerlin()
  signAnew({ compensation: lumpSumOver(3000) })
  renewedPayOf(sheets()[0] as TimesheetProject)?.take?.()
  keepsBerlin()
})

it('asks about days that production has, too: they pay otherwise once their week is corrected', () => {
  const { projectId, sign, sheets } = signContract('Hafenlicht', { compensation: { dayRate: 300 } })
  const own = addRecord(timesheetProjects, {
    linkedProjectId: projectId,
    rate: { amount: 600, type: 'daily' },
  })
  const days = computeProjectEntries([own], noteDays(own.id, ['2026-12-07']), [])
    .filter(isComputed)
    .map((day) => ({ ...day, earnings: day.totalEarnings, basis: basisOf(day), figures: day }))
  const week = {
    id: 'w@1',
    submissionId: 'w',
    version: 1,
    weekStart: '2026-12-07',
    status: 'submitted',
    days,
  }
  updateRecord(timesheetProjects, own.id, { handedInWeeks: [week as never] })
  sign()
  expect(sheets().map(({ rate }) => rate?.amount)).toEqual([600])
})

it('gives a timesheet the agreement of its contract that an older version has left out', () => {
  const compensation = { dayRate: 480, ...deriveTariffTimesheetSettings('tv-ffs-2025') }
  const { sign, sheets } = signContract('Nordlicht', { compensation }, 'tv-ffs-2025')
  sign()
  const agreementAfter = (changes: Partial<TimesheetProject>) => {
    updateRecord(timesheetProjects, sheets()[0]?.id ?? '', { agreementId: '__none__', ...changes })
    addContractTimesheets()
    return sheets()[0]?.agreementId
  }
  expect(agreementAfter({})).toBe('tv-ffs-2025')
  const byHand = { ...sheets()[0]?.customAgreementConfig, nightSurchargePercent: 0 }
  expect(agreementAfter({ customAgreementConfig: byHand })).toBe('__none__')
})

it('gives a timesheet of an older version the break and the currency of its contract', () => {
  const compensation = { dayRate: 480, currency: 'CHF', breakIncluded: true }
  const { sign, sheets } = signContract('Föhn', { compensation })
  sign()
  const [made] = sheets()
  const termsAfter = (conditions: TimesheetProject['conditions'], amount = 480) => {
    const rate = { amount, type: 'daily' as const, currency: 'EUR' }
    updateRecord(timesheetProjects, made?.id ?? '', { rate, conditions })
    addContractTimesheets()
    return [sheets()[0]?.conditions?.mealPenalties, sheets()[0]?.rate?.currency]
  }
  const { mealPenalties: _, ...older } = made?.conditions ?? {}
  expect(termsAfter(older)).toEqual([false, 'CHF'])
  const byHand = { enabled: true, minutes: 45 }
  expect(termsAfter({ ...older, mealPenalties: true }, 510)).toEqual([true, 'EUR'])
  expect(termsAfter({ ...older, breakDeduction: byHand }, 510)).toEqual([undefined, 'EUR'])
})

it('pays by the one of several timesheets whose days the contract pays as they are', () => {
  const { projectId, sign, sheets } = signContract('Hafenlicht', { compensation: { dayRate: 300 } })
  const roles = [
    ['Focus puller', 600, ['2026-12-07']],
    ['2nd AC', 450, []],
    ['Playback', 300, ['2026-12-08']],
  ] as const
  for (const [role, amount, dates] of roles) {
    const { id } = addRecord(timesheetProjects, { role, linkedProjectId: projectId, rate: { amount } })
    noteDays(id, dates)
  }
  sign()
  expect(sheets().map(({ rate, contractId }) => [rate?.amount, Boolean(contractId)])).toEqual([
    [600, false],
    [450, false],
    [300, true],
  ])
})

it('bills a lump sum to the cent, and the fee for own gear once', async () => {
  await Promise.all([loadRecords(invoices), loadRecords(customerQuotes)])
  const dates = ['2026-12-07', '2026-12-08', '2026-12-09']
  const { sign, sheets } = signContract('Volta', {
    duration: {
      startDate: '2026-12-07',
      endDate: '2026-12-09',
      daySchedule: dates.map((date) => ({ id: date, date, type: 'shooting', notes: '' })),
    },
    compensation: { compensationType: 'lumpSum', lumpSumTotal: 1000 },
    equipmentRental: { enabled: true, flatRate: 150, description: 'Wireless focus' },
  })
  sign()
  const [sheet] = sheets()
  const sheetId = sheet?.id ?? ''
  // As an older version has made it.
  updateRecord(timesheetProjects, sheetId, { lumpSum: undefined })
  addContractTimesheets()
  expect(getRecord(timesheetProjects, sheetId)?.lumpSum).toEqual({
    sum: 1000,
    days: 3,
    lastDay: '2026-12-09',
  })

  const write = async () => {
    const made = await createInvoice(`timesheet:${sheetId}`)
    return 'invoice' in made ? made.invoice.subtotal : made.refusal
  }
  noteDays(sheetId, dates.slice(0, 2))
  expect(await write()).toBe(816.66)
  // The work has ended: what is left comes onto a day that is billed already.
  updateRecord(timesheetProjects, sheetId, { lumpSum: { sum: 1000, days: 3, lastDay: '2026-12-08' } })
  expect(await write()).toBe(333.34)
  noteDays(sheetId, dates.slice(2))
  expect(await write()).toBe(0)

  // A day more is agreed at a rate of its own.
  updateRecord(timesheetProjects, sheetId, (current) => ({
    ...current,
    rate: { amount: 400 },
    earlierRates: earlierRatesUntil(current, '2026-12-10'),
  }))
  noteDays(sheetId, ['2026-12-10'])
  expect(await write()).toBe(400)
})

it('bills the fee for own gear in the money of its contract', async () => {
  await Promise.all([loadRecords(invoices), loadRecords(customerQuotes)])
  const { sign, sheets } = signContract('Bergsee', {
    compensation: { dayRate: 600, currency: 'CHF' },
    equipmentRental: { enabled: true, flatRate: 150 },
  })
  sign()
  const sheetId = sheets()[0]?.id ?? ''
  noteDays(sheetId, ['2026-12-07'])
  const made = await createInvoice(`timesheet:${sheetId}`)
  expect('invoice' in made && [made.invoice.currency, made.invoice.subtotal]).toEqual(['CHF', 750])
})

it('bills whoever has signed a contract, at the address that it names', async () => {
  await Promise.all([loadRecords(invoices), loadRecords(customerQuotes)])
  const producer = {
    name: 'Karl Voss',
    company: 'Polar Film GmbH',
    street: 'Speicherweg 8',
    zip: '24103',
    city: 'Kiel',
    country: 'Germany',
    email: 'office@polar.example',
    phone: '',
    taxId: 'DE123456788',
  }
  const { projectId, sign, sheets } = signContract('Nordlicht', { producer, compensation: { dayRate: 520 } })
  updateProject(projectId, (project) => ({ ...project, client: 'Kranich Werbung' }))
  sign()
  const made = await createInvoice(`timesheet:${sheets()[0]?.id}`)
  expect('invoice' in made && made.invoice.customerSnapshot).toMatchObject({
    name: 'Polar Film GmbH',
    contact: 'Karl Voss',
    street: 'Speicherweg 8',
    postalCode: '24103',
    countryCode: 'DE',
    ustIdNr: 'DE123456788',
    projectNameAtCreation: 'Nordlicht',
  })
})

const shootOf = (dates: readonly string[]) => ({
  startDate: dates[0] ?? '',
  endDate: dates.at(-1) ?? '',
  daySchedule: dates.map((date) => ({ id: date, date, type: 'shooting' as const, notes: '' })),
})
const lumpSumOver = (lumpSumTotal: number) => ({ compensationType: 'lumpSum' as const, lumpSumTotal })

it('offers the pay of a contract that was signed anew, and follows by itself where only its days have moved', () => {
  const { sign, signAnew, sheets } = signContract('Renewed', {
    duration: shootOf(['2026-12-07', '2026-12-08']),
    compensation: lumpSumOver(1000),
  })
  sign()
  const sheet = () => sheets()[0] as TimesheetProject
  expect(renewedPayOf(sheet())).toBeNull()
  signAnew({ duration: shootOf(['2026-12-14', '2026-12-15']) })
  expect([sheet().lumpSum?.lastDay, renewedPayOf(sheet())]).toEqual(['2026-12-15', null])

  signAnew({ duration: shootOf(['2026-12-14', '2026-12-15', '2026-12-16']), compensation: lumpSumOver(1800) })
  expect(renewedPayOf(sheet())).toMatchObject({ before: { amount: 1000 }, after: { amount: 1800, days: 3 } })
  renewedPayOf(sheet())?.take?.()
  expect(sheet()).toMatchObject({ rate: { amount: 600 }, lumpSum: { sum: 1800, lastDay: '2026-12-16' } })
  expect(renewedPayOf(sheet())).toBeNull()

  signAnew({ compensation: { dayRate: 500 } })
  renewedPayOf(sheet())?.take?.()
  expect([sheet().rate?.amount, sheet().lumpSum, sheet().conditions?.flatRate]).toEqual([
    500,
    undefined,
    false,
  ])
  // No contract says whether only the first stretch of a day needs a break.
  const { breakDeduction } = sheet().conditions ?? {}
  updateRecord(timesheetProjects, sheet().id, {
    conditions: { ...sheet().conditions, breakDeduction: { ...breakDeduction, segmentRule: 'first' } },
  })
  const hours = { standardDailyHours: 8, overtimeSurcharges: { hour11: 25, hour12: 50, hour13Plus: 100 } }
  signAnew({ compensation: { dayRate: 500, ...hours } })
  expect(renewedPayOf(sheet())).toMatchObject({ after: { amount: 500 }, hasOtherPay: false })
  renewedPayOf(sheet())?.take?.()
  expect([sheet().customAgreementConfig?.standardDailyHours, renewedPayOf(sheet())]).toEqual([8, null])
  expect(sheet().conditions?.breakDeduction?.segmentRule).toBe('first')
  // From which day on another day rate holds is for its person to say.
  signAnew({ compensation: { dayRate: 550, ...hours } })
  const renewed = renewedPayOf(sheet())
  expect([renewed?.after, renewed?.take]).toEqual([{ amount: 550 }, undefined])
  updateRecord(timesheetProjects, sheet().id, { rate: { amount: 520, type: 'daily' } })
  expect(renewedPayOf(sheet())).toBeNull()
})

it('bills only what a renewed lump sum adds to days that were billed', async () => {
  await Promise.all([loadRecords(invoices), loadRecords(customerQuotes)])
  const dates = ['2026-12-07', '2026-12-08', '2026-12-09']
  const { sign, signAnew, sheets } = signContract('More to pay', {
    duration: shootOf(dates),
    compensation: lumpSumOver(900),
  })
  sign()
  const sheet = () => sheets()[0] as TimesheetProject
  const write = async () => {
    const made = await createInvoice(`timesheet:${sheet().id}`)
    return 'invoice' in made ? made.invoice.subtotal : made.refusal
  }
  noteDays(sheet().id, dates.slice(0, 2))
  expect(await write()).toBe(600)
  signAnew({ compensation: lumpSumOver(1500) })
  renewedPayOf(sheet())?.take?.()
  noteDays(sheet().id, dates.slice(2))
  expect(await write()).toBe(900)
})
