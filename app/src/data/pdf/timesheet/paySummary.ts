import { roundMoney } from '@common/money'
import type { Content, ContentStack, TableCell } from 'pdfmake/interfaces'
import type { ComputedEntry, PayLine } from '@/data/time-tracking'
import {
  currencyOf,
  type ExtraLine,
  extraLineName,
  extraLinesOf,
  type Figures,
  minutesOf,
  payLineName,
} from '@/data/time-tracking'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import type { TimesheetData } from './timesheetData'

interface Factors {
  quantity: number
  unit: string
  price: number
}

interface SumLine {
  name: string
  factors: string
  amount: number
}

/** Equal lines of several days as one: what was paid for, how much of it, at which price. */
function sumUp<Line extends { amount: number }>(
  lines: readonly Line[],
  nameOf: (line: Line) => string,
  quantityOf: (line: Line) => Factors,
  figures: Figures,
): SumLine[] {
  const sums = new Map<
    string,
    { name: string; quantity: number; unit: string; price: number; amount: number }
  >()
  for (const line of lines) {
    const name = nameOf(line)
    const { quantity, unit, price } = quantityOf(line)
    const key = `${name}|${price}`
    const sum = sums.get(key) ?? { name, quantity: 0, unit, price, amount: 0 }
    sum.quantity += quantity
    sum.amount = roundMoney(sum.amount + line.amount)
    sums.set(key, sum)
  }
  return [...sums.values()].map(({ name, quantity, unit, price, amount }) => ({
    name,
    factors: factorsOf({ quantity, unit, price, amount }, figures),
    amount,
  }))
}

/** Where each day was rounded by itself, the product of the sums may be a cent off: then the quantity stands alone. */
function factorsOf(
  { quantity, unit, price, amount }: Omit<SumLine, 'name' | 'factors'> & Factors,
  figures: Figures,
) {
  if (!price) return ''
  const text = `${unit === ' h' ? figures.hours(quantity) : figures.number(quantity)}${unit}`
  return roundMoney(quantity * price) === amount ? `${text} × ${figures.price(price)}` : text
}

function payFactors({ kind, hours, price = 0, percent = 100, amount }: PayLine) {
  const isWholeDay = !hours || kind === 'travel'
  return isWholeDay
    ? { quantity: 1, unit: '', price: amount }
    : { quantity: minutesOf(hours) / 60, unit: ' h', price: (price * percent) / 100 }
}

const extraFactors = ({ kind, quantity = 1, price, amount }: ExtraLine) => ({
  quantity,
  unit: kind === 'mileage' ? ' km' : '',
  price: price ?? amount,
})

/** How the pay of all days adds up, what comes on top, and the one sum. */
export function paySummary(
  { entries, sheet, options }: TimesheetData,
  paper: Paper,
  figures: Figures,
): Content[] {
  const { t, colors } = paper
  const hiddenKinds = [
    ...(options.showOvertime ? [] : ['dailyTier', 'weeklyTier']),
    ...(options.showNight ? [] : ['night', 'nightOvertime']),
  ]
  const linesOf = ({ payLines }: ComputedEntry) => payLines.filter(({ kind }) => !hiddenKinds.includes(kind))
  const pay = sumUp(
    entries.flatMap(linesOf),
    (line) => payLineName(line, { t, figures }),
    payFactors,
    figures,
  )
  const extras = sumUp(
    entries.flatMap((entry) => extraLinesOf(entry, sheet)),
    (line) => extraLineName(line, t),
    extraFactors,
    figures,
  )
  const payTotal = roundMoney(entries.reduce((sum, entry) => sum + entry.totalEarnings, 0))
  const extraTotal = roundMoney(extras.reduce((sum, { amount }) => sum + amount, 0))
  const payWord = t('timeTracking.totals.pay', 'Pay')
  const extrasWord = t('timeTracking.print.extras', 'Besides')
  const totals: SumLine[] = [
    { name: payWord, factors: '', amount: payTotal },
    ...(extras.length ? [{ name: extrasWord, factors: '', amount: extraTotal }] : []),
  ]
  const column = (
    title: string,
    lines: readonly SumLine[],
    sum?: SumLine,
  ): ContentStack & { width: string | number } => ({
    width: '*',
    stack: [{ text: title, style: 'weekHeader', margin: [0, 8, 0, 2] }, sumTable(lines, sum, paper, figures)],
  })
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
  if (!body.length) return ''
  return {
    fontSize: 8,
    table: { widths: ['*', 'auto', 'auto'], body, dontBreakRows: true },
    layout: {
      hLineWidth: (line) =>
        line === 0 ? 0 : sum && line === body.length - 1 ? 0.75 : line === body.length ? 0 : 0.4,
      hLineColor: (line) => (sum && line === body.length - 1 ? colors.text : colors.faintLine),
      vLineWidth: () => 0,
      paddingLeft: (index) => (index ? 6 : 0),
      paddingRight: () => 0,
      paddingTop: () => 3,
      paddingBottom: () => 3,
    },
  }
}
