/*
 * Builds the pdfmake definition of a timesheet in landscape. Entries are grouped by ISO week, and
 * the week tables share one set of columns and labels, so they look alike throughout the paper.
 * Below them follow, as the options ask, a sum of the weeks, gear, expenses, pay and signatures.
 * The rates that applied to the printed days are worked out here as a text beside the title.
 * Figures are formatted for the paper's locale.
 */
import { groupBy } from '@common/groupBy'
import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces'
import {
  associationName,
  countWorkDays,
  currencyOf,
  extraLinesOf,
  type Figures,
  figuresIn,
  findBuiltInAgreement,
  lumpSumOn,
  rateOn,
} from '@/data/time-tracking'
import { formatDate } from '@/shared/utils/dates'
import { paperDocument, paperTable } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { buildWeekTable, type WeekLabels } from './buildWeekTable'
import { overtimeColumnsOf, showFlagsOf } from './columnValues'
import { paySummary } from './paySummary'
import { signatureBlock } from './signatureBlock'
import { buildTimesheetColumns } from './timesheetColumns'
import type { TimesheetData } from './timesheetData'
import { groupEntriesByIsoWeek } from './weekGroups'

/** A weekly or monthly time card, on which every hour and every amount can be checked. */
export function buildTimesheetDocDefinition(data: TimesheetData, paper: Paper): TDocumentDefinitions {
  const { sheet, agreement, entries, employeeName, options, signature } = data
  const { t, locale, colors } = paper
  const figures = figuresIn(locale)
  // The same list goes into the columns and into the labels, so that an overtime column finds its
  // heading by its key. Switched off, it is empty in both.
  const overtimeColumns = options.showOvertime ? overtimeColumnsOf(entries, agreement, { t, figures }) : []
  // The column for notes takes up room only if at least one entry has notes or clockMinutes.
  const spec = buildTimesheetColumns(showFlagsOf(entries, options), overtimeColumns, {
    includeCosts: options.includeCosts,
    includeNotes: entries.some(({ notes, clockMinutes }) => notes || clockMinutes),
  })
  const labels = weekLabels(paper, currencyOf(sheet), overtimeColumns)
  const weeks = groupEntriesByIsoWeek(entries).map((group) =>
    buildWeekTable(group, spec, labels, { paper, figures, options }),
  )

  const name = sheet.crewMemberName || employeeName
  const rate = options.includeCosts ? ratesOf(data, paper, figures) : ''
  // A pay level is printed only if the sheet's agreement is a built-in one that has levels; a
  // payLevel on a sheet without such an agreement is left out.
  const hasLevels = findBuiltInAgreement(sheet.agreementId)?.levels
  const level =
    hasLevels && sheet.payLevel
      ? t('timeTracking.project.levelNamed', 'Level {level}', { level: sheet.payLevel })
      : ''
  // The order counts: the last item here is the one that is later bound to the signatures. A week
  // stays in one piece with its heading, and a single week gets no sum, which would merely repeat
  // it.
  const content: Content[] = [
    ...weeks.map(({ tableDef, table }): Content => ({ stack: [tableDef, table], unbreakable: true })),
    ...(weeks.length > 1 ? [sumOfWeeks(data, labels, { paper, figures })] : []),
    ...(options.includeGear ? gearTable(data, paper) : []),
    ...(options.includeExpenses ? expenseTable(data, paper) : []),
    ...(options.includeCosts ? paySummary(data, paper, figures) : []),
  ]
  // Nobody signs on a page that says nothing of the hours.
  const signatures = signatureBlock(name, signature, paper)
  // The last item of the content shares an unbreakable stack with the signatures. Of two weeks and
  // their sum, the weeks stay as they are, and the sum moves to the next page together with the
  // signatures if they don't fit. With no content at all the signatures stand alone.
  const definition = paperDocument(paper, {
    kind: t('timeTracking.print.title', 'Timesheet'),
    title: sheet.shortName || sheet.name || t('timeTracking.sheet.unnamed', 'Timesheet'),
    subtitle: [sheet.productionCompany, associationName(sheet.allianceMembership)]
      .filter(Boolean)
      .join(' · '),
    mark: name,
    aside: [
      [sheet.role, level].filter(Boolean).join(', '),
      [rate, agreement?.name].filter(Boolean).join(', '),
    ].filter(Boolean) as string[],
    orientation: 'landscape',
    content: options.includeSignature
      ? [...content.slice(0, -1), { unbreakable: true, stack: [...content.slice(-1), signatures] }]
      : content,
  })
  // The headings of the gear and expense tables refer to weekHeader by name, so it has to be
  // defined here. This replaces the styles field of the definition as a whole and doesn't merge
  // with it.
  return {
    ...definition,
    styles: { weekHeader: { bold: true, fontSize: 9, color: colors.brand } },
  }
}

/** What was agreed for the days of the paper: another rate since then is none of theirs. */
function ratesOf({ sheet, agreement, entries }: TimesheetData, { t }: Paper, figures: Figures): string {
  // Puts into words what was paid on one date. A lump sum comes before a rate; then weekly and
  // hourly rates are told apart, and what remains is printed as a day rate.
  const nameOf = (date: string) => {
    const lumpSum = lumpSumOn(sheet, date)
    if (lumpSum) {
      const amount = `${figures.money(lumpSum.sum)} ${currencyOf(sheet)}`
      return t('timeTracking.print.lumpSum', 'Lump sum {amount}', { amount })
    }
    // A rate without a type counts as daily, and one without an amount as zero.
    const { amount: sum = 0, type = 'daily', coversHours, longWeekAmount } = rateOn(sheet, date)
    const amount = `${figures.money(sum)} ${currencyOf(sheet)}`
    // With 2000 for up to 50 hours and a longWeekAmount of 2400, the text names both: the weekly
    // rate of 2000 for up to 50 h, then 2400 for a longer week.
    if (type === 'weekly' && coversHours) {
      const hours = figures.limit(coversHours)
      const rate = t('timeTracking.print.weekRateFor', 'Weekly rate {amount} for up to {hours} h', {
        amount,
        hours,
      })
      if (!longWeekAmount) return rate
      const longer = `${figures.money(longWeekAmount)} ${currencyOf(sheet)}`
      return `${rate}, ${t('timeTracking.print.longWeekRate', '{amount} for a longer week', { amount: longer })}`
    }
    if (type === 'weekly') return t('timeTracking.print.weekRate', 'Weekly rate {amount}', { amount })
    if (type === 'hourly') return t('timeTracking.print.hourRate', 'Hourly rate {amount}', { amount })
    // Ten hours are printed if there is no agreement, or if it gives no daily hours or zero.
    const hours = figures.limit(agreement?.standardDailyHours || 10)
    return t('timeTracking.print.dayRate', 'Day rate {amount} for {hours} h', { amount, hours })
  }
  // Sorting as text puts the days in order as long as the dates are written year first, like the
  // one at the end of this function.
  const dates = entries.map(({ date }) => date).sort()
  // A Map keeps a key where it was first set but takes the latest value. So each wording stands in
  // the order in which it began, with the last day it applied to. Days 1 to 3 at 400 and days 4
  // and 5 at 450 give 400 with day 3, and 450 with day 5, printed as "400 until day 3, 450". Rates
  // that read the same count as one.
  const lastDays = new Map(dates.map((date) => [nameOf(date), date]))
  const names = [...lastDays].map(([rate, last]) =>
    last === dates.at(-1)
      ? rate
      : t('timeTracking.print.rateUntil', '{rate} until {day}', { rate, day: formatDate(last) }),
  )
  // Without entries there are no days to ask about, so a date in the far future is looked up
  // instead and the paper still names a rate.
  return names.join(', ') || nameOf('9999-12-31')
}

function weekLabels(
  { t }: Paper,
  currency: string,
  overtimeColumns: WeekLabels['overtimeColumns'],
): WeekLabels {
  // The keys under columns must match those of the timesheet's columns. Overtime columns vary with
  // the agreement, so their labels are spread in from the list that was passed.
  return {
    week: t('timeTracking.print.week', 'Week'),
    currency,
    overtimeColumns,
    groups: {
      day: t('timeTracking.print.day', 'Day'),
      time: t('timeTracking.print.time', 'Working time'),
      overtime: t('timeTracking.pay.overtime', 'Overtime'),
      surcharges: t('timeTracking.print.surcharges', 'Surcharge'),
      penalties: t('timeTracking.print.penalties', 'Penalty'),
    },
    // The singular is for exactly one; zero takes the plural.
    days: (count) =>
      count === 1
        ? t('timeTracking.totals.count_one', '{count} day', { count })
        : t('timeTracking.totals.count_other', '{count} days', { count }),
    columns: {
      day: t('timeTracking.print.date', 'Date'),
      type: t('timeTracking.day.type', 'Kind'),
      call: t('timeTracking.day.call', 'Call'),
      wrap: t('timeTracking.day.wrap', 'Wrap'),
      break: t('timeTracking.day.break', 'Break'),
      totalHrs: t('timeTracking.totals.hours', 'Hours'),
      travel: t('timeTracking.types.travel', 'Travel'),
      ...Object.fromEntries(overtimeColumns.map(({ key, label }) => [key, label])),
      night: t('timeTracking.pay.night', 'Night'),
      saturday: t('timeTracking.pay.saturday', 'Saturday'),
      sixthDay: t('timeTracking.pay.sixthDay', 'Sixth day'),
      sunday: t('timeTracking.pay.sunday', 'Sunday'),
      holiday: t('timeTracking.pay.holiday', 'Public holiday'),
      mealPenalty: t('timeTracking.pay.mealPenalty', 'Missed break'),
      turnaround: t('timeTracking.pay.shortRest', 'Short rest'),
      rateSurcharges: t('timeTracking.totals.pay', 'Pay'),
      notes: t('timeTracking.day.notes', 'Notes'),
    },
  }
}

/** Days and hours of all weeks in one line: papers without pay have no other sum. */
function sumOfWeeks(
  { entries, options }: TimesheetData,
  { days }: WeekLabels,
  { paper: { t }, figures }: { paper: Paper; figures: Figures },
): Content {
  // Adds up first and formats once, so that any rounding applies to the total and not to single
  // days.
  const sum = (field: 'netHours' | 'overtimeHours') =>
    `${figures.hours(entries.reduce((total, entry) => total + entry[field], 0))} h`
  const overtime = `${t('timeTracking.pay.overtime', 'Overtime')} ${sum('overtimeHours')}`
  const facts = [days(countWorkDays(entries)), sum('netHours')]
  return {
    margin: [1, 4, 0, 6],
    text: [
      { text: `${t('timeTracking.print.total', 'Total')}: `, bold: true },
      [...facts, ...(options.showOvertime ? [overtime] : [])].join(' · '),
    ],
  }
}

/**
 * headlineLevel prints nothing by itself: it is a mark that a pageBreakBefore function of pdfmake
 * can read to keep a heading off the foot of a page.
 */
const heading = (text: string): Content => ({
  text,
  style: 'weekHeader',
  margin: [0, 8, 0, 2],
  headlineLevel: 1,
})

function gearTable({ entries, sheet, options }: TimesheetData, paper: Paper): Content[] {
  const { t, locale } = paper
  const figures = figuresIn(locale)
  // One row for each piece of gear on each day. The fourth cell depends on includeCosts just as
  // the fourth column below does; the two must change together, or rows and columns no longer
  // match.
  const rows = entries.flatMap((entry) => {
    const priced = extraLinesOf(entry, sheet).filter(({ kind }) => kind === 'gear')
    return (entry.gearUsage ?? []).map(({ snapshotName = '', quantity = 1 }) => {
      // The price is found by the name of the gear. Without a line of that name the amount stays
      // blank, which reads differently from a zero.
      const line = priced.find(({ name }) => name === snapshotName)
      return [
        formatDate(entry.date),
        { text: pdfRuns(snapshotName) },
        String(Math.max(1, quantity)),
        ...(options.includeCosts ? [line ? figures.money(line.amount) : ''] : []),
      ]
    })
  })
  // No rows, no heading: the section is left out instead of showing an empty table.
  if (!rows.length) return []
  return [
    heading(t('timeTracking.print.gear', 'Gear used')),
    paperTable(
      paper,
      [
        { title: t('timeTracking.print.date', 'Date'), width: 70 },
        { title: t('timeTracking.pay.gear', 'Own gear') },
        { title: t('timeTracking.print.quantity', 'Quantity'), width: 60, align: 'right' },
        ...(options.includeCosts ? [{ title: currencyOf(sheet), width: 70, align: 'right' as const }] : []),
      ],
      rows,
    ),
  ]
}

function expenseTable({ expenses }: TimesheetData, paper: Paper): Content[] {
  const { t, locale } = paper
  const figures = figuresIn(locale)
  if (!expenses.length) return []
  // Amounts in different currencies can't be added, so there is one sum for each currency: 20 EUR,
  // 5 EUR and 30 CHF end in two rows, 25 EUR and 30 CHF. The empty cells keep the sums below the
  // column of amounts.
  return [
    heading(t('timeTracking.print.expenses', 'Expenses')),
    paperTable(
      paper,
      [
        { title: t('timeTracking.print.date', 'Date'), width: 70 },
        { title: t('timeTracking.print.expense', 'Receipt') },
        { title: t('expenses.pay.amount', 'Amount'), width: 90, align: 'right' },
      ],
      expenses.map(({ date, name, amount, currency }) => [
        formatDate(date),
        { text: pdfRuns(name) },
        `${figures.money(amount)} ${currency}`,
      ]),
      [...groupBy(expenses, ({ currency }) => currency)].map(([currency, some]) => [
        '',
        '',
        `${figures.money(some.reduce((sum, { amount }) => sum + amount, 0))} ${currency}`,
      ]),
    ),
  ]
}
