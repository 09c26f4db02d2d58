/*
 * Checks the timesheet from column widths, week groups and file names up to finished PDFs. The PDF
 * cases share one path: raw days become computed entries, `makePdf` turns these and the options
 * into a blob, and `textOfPdf` reads the words back. They therefore check what is printed, not
 * where it stands. `sheet` and `day` supply the common data, and cases that need other values
 * spread them into a new object instead of changing them.
 */
import { expect, it } from 'vitest'
import { priceIn } from '@/data/billing'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import {
  buildTimesheetCsv,
  computeProjectEntries,
  findBuiltInAgreement,
  isComputed,
} from '@/data/time-tracking'
import { textOfPdf } from '../../../../test/pdfText'
import { pdfMaker } from '../pdfMaker'
import { timesheetFileName } from './fileNames'
import { buildTimesheetColumns, fitColumnWidths } from './timesheetColumns'
import { type TimesheetData, usualOptions } from './timesheetData'
import { groupEntriesByIsoWeek } from './weekGroups'

/**
 * The comma in the name matters to two cases: file names keep it, and the table for spreadsheets
 * has to quote the name because of it.
 */
const sheet: TimesheetProject = {
  id: 't',
  name: 'Night, Shoot',
  crewMemberName: 'Dira Riviz',
  country: 'DE',
  agreementId: 'tv-ffs-2025',
  rate: { amount: 480 },
}
/**
 * The default times less the 45 minutes of pause leave 10 hours. `more` is spread last and can
 * replace any field, as the travel day does with its pause. The date serves as the id, so a list
 * should hold each date once.
 */
const day = (date: string, callTime = '08:00', wrapTime = '18:45', more = {}): TimeEntry => ({
  id: date,
  timesheetProjectId: 't',
  date,
  callTime,
  wrapTime,
  pauseMinutes: 45,
  ...more,
})

/**
 * Switches on every optional column, for the widest table there can be with a given set of
 * overtime bands.
 */
const everything = {
  showTravel: true,
  showNight: true,
  showSaturday: true,
  showSixthDay: true,
  showSunday: true,
  showHoliday: true,
  showMealPenalty: true,
  showTurnaround: true,
}
const bands = ['a', 'b', 'c'].map((key) => ({ key }))
/**
 * The page width less both margins of 30, the same figures that the column code uses.
 */
const paperWidth = 841.89 - 60

it('never makes a table wider than its paper', () => {
  // `Number('*')` is NaN and counts as 0, so this adds up the fixed widths alone.
  const sum = (widths: readonly unknown[]) =>
    widths.reduce<number>((total, width) => total + (Number(width) || 0), 0)
  // These 19 columns ask for 896 points of fixed width, but only 781.89 − 38 − 96 = 647.89 are
  // free beside padding and notes, so they have to be narrowed.
  const all = buildTimesheetColumns(everything, bands, { includeCosts: true, includeNotes: true })
  expect(all.colDefs.slice(-2)).toEqual(['rateSurcharges', 'notes'])
  // Two points of padding go to each column. The 90 left for notes are slightly below the 96 that
  // the code reserves, which leaves room for rounding.
  expect(sum(all.widths) + all.widths.length * 2).toBeLessThanOrEqual(paperWidth - 90)
  const few = buildTimesheetColumns({}, [])
  // The opposite case: six columns of 310 points in all, with 12 of padding, are stretched to fill
  // the line. The day column grows from 96 to about 238.
  const scale = (paperWidth - 12) / 310
  expect(few.widths[0]).toBeCloseTo(96 * scale, 1)
  // A star already takes the rest of the line, so the widths come back as they were.
  expect(fitColumnWidths([10, '*'])).toEqual([10, '*'])
})

it('groups the days of a month by weeks that reach beyond it', () => {
  // The days arrive latest first and the weeks come out in order. The second argument picks
  // August: 31 July falls out, although it shares week 31 with 1 August, while that week still
  // starts on 27 July.
  const groups = groupEntriesByIsoWeek(
    ['2026-08-03', '2026-08-01', '2026-07-31'].map((date) => day(date)),
    '2026-08-15',
  )
  expect(groups.map(({ weekNumber, weekStart, entries }) => [weekNumber, weekStart, entries.length])).toEqual(
    [
      [31, '2026-07-27', 1],
      [32, '2026-08-03', 1],
    ],
  )
})

// A week ends six days after its first entry, also across the year, where the name takes the later
// year. A month starts at its first entry, here 2 February, and ends on its last day.
it.each([
  ['2025-03-03', 'en', false, 'Dira-Riviz-Night,-Shoot-03.03-03.09.2025.pdf'],
  ['2025-12-29', 'en', false, 'Dira-Riviz-Night,-Shoot-12.29-01.04.2026.pdf'],
  ['2025-12-29', 'de', false, 'Dira-Riviz-Night,-Shoot-29.12-04.01.2026.pdf'],
  ['2026-02-02', 'en', true, 'Dira-Riviz-Night,-Shoot-02.02-02.28.2026.pdf'],
])('names the file of %s by its first and last day, in %s', (date, locale, isMonth, name) => {
  expect(timesheetFileName([day(date)], sheet, { locale, isMonth })).toBe(name)
})

it('names the table of a month like its paper', () => {
  const name = timesheetFileName([day('2026-02-02')], sheet, { isMonth: true, ending: 'csv' })
  expect(name).toBe('Dira-Riviz-Night,-Shoot-02.02-02.28.2026.csv')
})

it('prints every hour with what it pays', async () => {
  const entries = computeProjectEntries(
    [sheet],
    [
      day('2026-02-11', '07:30', '19:45', { notes: 'Tide late' }),
      day('2026-02-12', '08:00', '23:45', { perDiem: 28 }), // after too short a rest, and longer than allowed
      day('2026-02-14', '13:00', '16:00', { dayType: 'TRAVEL', pauseMinutes: null, travelStart: '11:40' }),
      day('2026-02-17', '08:00', '18:45', { travelStart: '04:35' }), // was a travel day at first
      day('2026-02-18', '', '', { dayType: 'VACATION' }),
    ],
  ).filter(isComputed)
  const data: TimesheetData = {
    sheet,
    agreement: findBuiltInAgreement('tv-ffs-2025') ?? null,
    entries,
    employeeName: '',
    options: { ...usualOptions, includeCosts: true, includeSignature: true },
    expenses: [],
  }
  // Starts at 28 for the per diem of 12 February, which is printed in the total but is not part of
  // `totalEarnings`.
  const total = entries.reduce((sum, { totalEarnings }) => sum + totalEarnings, 28)
  const blob = await pdfMaker.makePdf({ kind: 'timesheet', locale: 'en', createdAt: '2026-02-28', data })
  const text = (await textOfPdf(blob)).join(' ').replace(/\s+/g, ' ')
  for (const words of [
    'Week 7 (09.02. – 15.02.)',
    'Tide late',
    '11:40',
    '576.00',
    '240.00',
    total.toLocaleString('en', { minimumFractionDigits: 2 }),
    'Name, signature',
    'Total: 4 days',
  ])
    expect(text).toContain(words)
  // The entry of 17 February holds a start of travel but is no travel day, so its time must not
  // appear, unlike the 11:40 of the real one.
  expect(text).not.toContain('04:35')
})

it('adds up receipts in each currency by itself', async () => {
  // The sheet is in CHF. The train and the cab add up to 65.00 CHF, although the cab also has an
  // amount in euros; the hotel names no currency and stands apart as 238.00 EUR.
  const expenses = [
    { id: 'train', amountOriginal: 45, currencyOriginal: 'CHF' }, // without a rate
    { id: 'hotel', amountOriginal: 238, amountEur: 238 },
    { id: 'cab', amountOriginal: 20, currencyOriginal: 'CHF', amountEur: 21.2 },
  ].map((expense) => ({ date: '2026-02-10', name: expense.id, ...priceIn('CHF', expense) }))
  const data: TimesheetData = {
    sheet: { ...sheet, rate: { ...sheet.rate, currency: 'CHF' } },
    agreement: null,
    entries: computeProjectEntries([sheet], [day('2026-02-10')]).filter(isComputed),
    employeeName: '',
    options: { ...usualOptions, includeExpenses: true },
    expenses,
  }
  const blob = await pdfMaker.makePdf({ kind: 'timesheet', locale: 'en', createdAt: '2026-02-28', data })
  const text = (await textOfPdf(blob)).join(' ').replace(/\s+/g, ' ')
  for (const sum of ['45.00 CHF', '65.00 CHF', '238.00 EUR']) expect(text).toContain(sum)
})

it('keeps a week in one table in which a month, or the year, ends', async () => {
  // Thursday and Saturday of the same ISO week, 53 of 2026, on both sides of New Year. Grouping by
  // month or calendar year would print its heading twice.
  const days = [day('2026-12-31'), day('2027-01-02')]
  const data: TimesheetData = {
    sheet,
    agreement: null,
    entries: computeProjectEntries([sheet], days).filter(isComputed),
    employeeName: '',
    options: usualOptions,
    expenses: [],
  }
  const blob = await pdfMaker.makePdf({ kind: 'timesheet', locale: 'en', createdAt: '2027-01-03', data })
  const text = (await textOfPdf(blob)).join(' ')
  expect(text.match(/Week 53/g)).toHaveLength(1)
  expect(text).toContain('2 days')
})

it('names association and level beside company and role, and no level where the agreement has none', async () => {
  // Only the agreement differs between the two calls. The pay level is in the data both times, so
  // its absence from the second paper is due to the agreement.
  const textOf = async (agreementId: string) => {
    const engagement = {
      ...sheet,
      agreementId,
      role: 'Gaffer',
      productionCompany: 'Nordlys',
      allianceMembership: 'aafp',
      payLevel: '7 Super',
    }
    const data: TimesheetData = {
      sheet: engagement,
      agreement: findBuiltInAgreement(agreementId) ?? null,
      entries: computeProjectEntries([engagement], [day('2026-03-02')]).filter(isComputed),
      employeeName: '',
      options: usualOptions,
      expenses: [],
    }
    const blob = await pdfMaker.makePdf({ kind: 'timesheet', locale: 'en', createdAt: '2026-03-03', data })
    return (await textOfPdf(blob)).join(' ').replace(/\s+/g, ' ')
  }
  const italian = await textOf('ccnl-cineaudiovisivo-2025')
  expect(italian).toContain('Nordlys · AAFP')
  expect(italian).toContain('Gaffer, Level 7 Super')
  expect(await textOf('tv-ffs-2025')).not.toContain('Level')
})

it('says up to how many hours a weekly rate holds, and what a longer week pays', async () => {
  // `as const` keeps `type` as the literal 'weekly'; widened to string it would no longer fit the
  // type of a rate.
  const weekly = { amount: 2000, type: 'weekly', coversHours: 60, longWeekAmount: 2400 } as const
  const engagement = { ...sheet, agreementId: 'kv-filmberufe-2025', rate: weekly }
  const data: TimesheetData = {
    sheet: engagement,
    agreement: findBuiltInAgreement('kv-filmberufe-2025') ?? null,
    entries: computeProjectEntries([engagement], [day('2026-03-02')]).filter(isComputed),
    employeeName: '',
    options: { ...usualOptions, includeCosts: true },
    expenses: [],
  }
  const blob = await pdfMaker.makePdf({ kind: 'timesheet', locale: 'en', createdAt: '2026-03-03', data })
  const text = (await textOfPdf(blob)).join(' ').replace(/\s+/g, ' ')
  expect(text).toContain('Weekly rate 2,000.00 EUR for up to 60 h, 2,400.00 EUR for a longer week')
})

it('writes a table for spreadsheet programs', () => {
  // Stands in for the translation and returns the English default, hence the English heads
  // expected below.
  const t = (_: string, english: string) => english
  // 11 hours 45 less the pause give 11.00, of which 1.00 is overtime. The note begins like a
  // formula; the apostrophe expected before it makes spreadsheet programs read it as text.
  const [entry] = computeProjectEntries([sheet], [day('2026-02-10', '08:00', '19:45', { notes: '=1+1' })])
  expect(buildTimesheetCsv(entry ? [entry] : [], sheet, t)).toBe(
    `# "Night, Shoot"\nDate,Start,End,Pause (min),Total Hours,Overtime Hours,Notes\n2026-02-10,08:00,19:45,45,11.00,1.00,'=1+1`,
  )
})

it('keeps the lines to sign on with what is signed, also beside a signature that no PDF can hold', async () => {
  // Nine days in a row, from Monday of one week to Tuesday of the next. `padStart` keeps the dates
  // in ISO form, such as "2026-02-02".
  const days = [2, 3, 4, 5, 6, 7, 8, 9, 10].map((date) => day(`2026-02-${String(date).padStart(2, '0')}`))
  const data: TimesheetData = {
    sheet,
    agreement: null,
    entries: computeProjectEntries([sheet], days).filter(isComputed),
    employeeName: '',
    options: { ...usualOptions, includeCosts: true, includeSignature: true },
    expenses: [],
    // Saved by an older version: a WebP whose file was called a PNG.
    signature: 'data:image/png;base64,UklGRhoAAABXRUJQVlA4TA0AAAAvAAAAEAcQERGIiP4HAA==',
  }
  const blob = await pdfMaker.makePdf({ kind: 'timesheet', locale: 'en', createdAt: '2026-02-28', data })
  // The last text must hold both the head of the pay summary and the line for the production, so
  // neither is left behind on an earlier page. `[\s\S]*` also matches the line breaks between
  // them.
  expect((await textOfPdf(blob)).at(-1)).toMatch(/How the pay adds up[\s\S]*Name, signature/)
})
