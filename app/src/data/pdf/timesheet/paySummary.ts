/*
 * Builds the block that explains the pay, in three columns: the pay lines, the extras and the
 * final sum. The lines of all entries go through `sumPay`, `withFactors` makes them printable
 * rows, and `sumTable` sets them as a small table. The pay total takes another way: it is added up
 * from `totalEarnings` of the entries, not from the rows above it.
 */
import { roundMoney } from '@common/money'
import type { Content, ContentStack, TableCell } from 'pdfmake/interfaces'
import {
  type ComputedEntry,
  currencyOf,
  extraFactors,
  extraLineName,
  extraLinesOf,
  type Figures,
  type PaySum,
  payFactors,
  payLineName,
  sumPay,
} from '@/data/time-tracking'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import type { TimesheetData } from './timesheetData'

/**
 * One printed row. `factors` is the calculation behind the amount and stays empty for plain sums.
 */
interface SumLine {
  name: string
  factors: string
  amount: number
}

/**
 * Without a price there is no text at all. With one, the quantity shows, and "× price" follows
 * just where `isProduct` is set. Units other than hours and kilometres print as a bare number.
 */
function factorsText({ quantity, unit, price, isProduct }: PaySum, figures: Figures): string {
  if (!price) return ''
  const text =
    unit === 'hour'
      ? `${figures.hours(quantity)} h`
      : `${figures.number(quantity)}${unit === 'km' ? ' km' : ''}`
  return isProduct ? `${text} × ${figures.price(price)}` : text
}

const withFactors = (sums: readonly PaySum[], figures: Figures): SumLine[] =>
  sums.map((sum) => ({ name: sum.name, factors: factorsText(sum, figures), amount: sum.amount }))

/** How the pay of all days adds up, what comes on top, and the one sum. */
export function paySummary(
  { entries, sheet, options }: TimesheetData,
  paper: Paper,
  figures: Figures,
): Content[] {
  const { t, colors } = paper
  // Kinds of pay lines that the options keep off the list. This affects the rows alone: `payTotal`
  // below does not pass through this filter.
  const hiddenKinds = [
    ...(options.showOvertime ? [] : ['dailyTier', 'weeklyTier']),
    ...(options.showNight ? [] : ['night', 'nightOvertime']),
  ]
  const linesOf = ({ payLines }: ComputedEntry) => payLines.filter(({ kind }) => !hiddenKinds.includes(kind))
  const pay = withFactors(
    sumPay(entries.flatMap(linesOf), (line) => payLineName(line, { t, figures }), payFactors),
    figures,
  )
  const extras = withFactors(
    sumPay(
      entries.flatMap((entry) => extraLinesOf(entry, sheet)),
      (line) => extraLineName(line, t),
      extraFactors,
    ),
    figures,
  )
  const payTotal = roundMoney(entries.reduce((sum, entry) => sum + entry.totalEarnings, 0))
  // Adds the same amounts that the rows show, so the column of extras agrees with the sum below
  // it.
  const extraTotal = roundMoney(extras.reduce((sum, { amount }) => sum + amount, 0))
  const payWord = t('timeTracking.totals.pay', 'Pay')
  const extrasWord = t('timeTracking.print.extras', 'Besides')
  const totals: SumLine[] = [
    { name: payWord, factors: '', amount: payTotal },
    ...(extras.length ? [{ name: extrasWord, factors: '', amount: extraTotal }] : []),
  ]
  // The star takes what the fixed columns of 290 and 190 points leave. The pay column replaces it
  // by setting `width` after the spread; set before it, the star would win.
  const column = (
    title: string,
    lines: readonly SumLine[],
    sum?: SumLine,
  ): ContentStack & { width: string | number } => ({
    width: '*',
    stack: [{ text: title, style: 'weekHeader', margin: [0, 8, 0, 2] }, sumTable(lines, sum, paper, figures)],
  })
  // `unbreakable` moves the whole block to the next page rather than splitting it. Without extras
  // an empty star column holds their place, so that the total stays at the right edge.
  return [
    {
      unbreakable: true,
      columnGap: 24,
      columns: [
        {
          ...column(t('timeTracking.print.sum', 'How the pay adds up'), pay, {
            name: payWord,
            factors: '',
            amount: payTotal,
          }),
          width: 290,
        },
        extras.length
          ? column(extrasWord, extras, { name: extrasWord, factors: '', amount: extraTotal })
          : { width: '*', text: '' },
        {
          width: 190,
          stack: [
            { text: t('timeTracking.print.total', 'Total'), style: 'weekHeader', margin: [0, 8, 0, 2] },
            sumTable(totals, undefined, paper, figures),
            {
              margin: [0, 4, 0, 0],
              columns: [
                {
                  width: 'auto',
                  text: t('timeTracking.print.net', '{currency} net', { currency: currencyOf(sheet) }),
                  color: colors.muted,
                  margin: [0, 8, 0, 0],
                },
                {
                  width: '*',
                  text: figures.money(payTotal + extraTotal),
                  fontSize: 20,
                  bold: true,
                  alignment: 'right',
                },
              ],
            },
          ],
        },
      ],
    },
  ]
}

/**
 * Sets rows of name, factors and amount, with `sum` as a bold last row. The table of totals passes
 * no `sum`, as its result stands in large type below.
 */
function sumTable(
  lines: readonly SumLine[],
  sum: SumLine | undefined,
  { colors }: Paper,
  figures: Figures,
): Content {
  const row = ({ name, factors, amount }: SumLine, bold = false): TableCell[] => [
    { text: pdfRuns(name, {}, 20), bold },
    { text: factors, color: colors.muted, alignment: 'right', noWrap: true },
    { text: figures.money(amount), alignment: 'right', bold, noWrap: true },
  ]
  const body = [...lines.map((line) => row(line)), ...(sum ? [row(sum, true)] : [])]
  // With neither lines nor a sum there is no row to lay out, so an empty text takes the place of
  // the table.
  if (!body.length) return ''
  return {
    fontSize: 8,
    table: { widths: ['*', 'auto', 'auto'], body, dontBreakRows: true },
    layout: {
      hLineWidth: (line) => {
        if (line === 0) return 0
        if (sum && line === body.length - 1) return 0.75
        if (line === body.length) return 0
        return 0.4
      },
      hLineColor: (line) => (sum && line === body.length - 1 ? colors.text : colors.faintLine),
      vLineWidth: () => 0,
      paddingLeft: (index) => (index ? 6 : 0),
      paddingRight: () => 0,
      paddingTop: () => 3,
      paddingBottom: () => 3,
    },
  }
}
