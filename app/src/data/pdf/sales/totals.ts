import { roundMoney } from '@common/money'
import { numberIn } from '@common/sales/totals'
import type { Column, Content } from 'pdfmake/interfaces'
import { vatRatesOf } from '@/data/companies'
import { formatPercent } from '@/shared/utils/quantity'
import { formatSum } from '@/shared/utils/readAmount'
import { pdfRuns } from '../pdfText'
import type { ComposerLine, ComposerPayload, RateSum } from './composerPayload'
import type { LineContext } from './lineTable'

/** What the lines of each rate come to, for papers that bring no sums of their own. Nothing is rounded here. */
export function computeVatBreakdown(lines: readonly Partial<ComposerLine>[], defaultRate: number): RateSum[] {
  const sums = new Map<number, number>()
  for (const { taxRate, lineNet, quantity = 1, unitPrice } of lines) {
    const rate = Number.isFinite(taxRate) ? numberIn(taxRate) : numberIn(defaultRate)
    const net = Number.isFinite(lineNet) ? numberIn(lineNet) : numberIn(quantity) * numberIn(unitPrice)
    sums.set(rate, (sums.get(rate) ?? 0) + net)
  }
  return [...sums]
    .sort(([one], [other]) => other - one)
    .map(([rate, net]) => ({ rate, net, tax: (net * rate) / 100 }))
}

const uncounted = ['alternative', 'optional', 'subtotal', 'freetext']

const countedLines = ({ lineItems = [] }: ComposerPayload) =>
  lineItems.filter(({ isAlternative, kind = '' }) => !isAlternative && !uncounted.includes(kind))

/** The highest first. Tax that is shown is owed, so a paper without tax has none. */
function ratesOf(payload: ComposerPayload): RateSum[] {
  if (payload.vatExemptionNote) return []
  const rates = payload.perRate ?? computeVatBreakdown(countedLines(payload), payload.taxRate ?? 0)
  // Nobody in the United States knows of a VAT, so that "0%" would only raise questions.
  const isUnknown = vatRatesOf(payload.profile?.countryCode)?.length === 0
  return isUnknown && !rates.some(({ tax }) => tax)
    ? []
    : rates.toSorted((one, other) => other.rate - one.rate)
}

interface TotalRow {
  label: string
  /** In the money of the paper, unless it is a text. */
  amount: number | string
}

/** The steps from the lines to the sum, one a row. */
export function totalRows({ payload, paper: { t, locale } }: LineContext): TotalRow[] {
  const { subtotal = 0, total = 0, discountPercent, isGross, deductions = [] } = payload
  const full = roundMoney(countedLines(payload).reduce((sum, { lineNet }) => sum + lineNet, 0))
  const paid = deductions.reduce((sum, { amount }) => sum + amount, 0)
  const discount = roundMoney((isGross ? total : subtotal) - full - paid)
  const rates = isGross ? [] : ratesOf(payload)
  const percent = discountPercent ? ` ${formatPercent(discountPercent, locale)}` : ''
  return [
    ...(discount || deductions.length ? [{ label: t('invoice.pdf.sum', 'Sum'), amount: full }] : []),
    ...(discount ? [{ label: `${t('invoice.pdf.discount', 'Discount')}${percent}`, amount: discount }] : []),
    ...deductions,
    ...(rates.length ? [{ label: t('invoice.pdf.subtotal', 'Net'), amount: subtotal }] : []),
    ...rates.map(({ rate, net, tax }) => ({
      label:
        rates.length === 1
          ? t('invoice.pdf.tax', 'VAT {rate}', { rate: formatPercent(rate, locale) })
          : t('invoice.pdf.taxOn', 'VAT {rate} on {net}', {
              rate: formatPercent(rate, locale),
              net: formatSum(net, locale),
            }),
      amount: tax,
    })),
  ]
}

/** What consumers read below the total: the tax in it. */
const containedRows = ({ payload, paper: { t, locale } }: LineContext): TotalRow[] =>
  payload.isGross
    ? ratesOf(payload)
        .filter(({ tax }) => tax)
        .map(({ rate, tax }) => ({
          label: t('invoice.pdf.containedTax', 'including VAT {rate}', { rate: formatPercent(rate, locale) }),
          amount: tax,
        }))
    : []

const depositRows = ({ payload: { deposit }, paper: { t, locale } }: LineContext): TotalRow[] =>
  deposit
    ? [
        {
          label: deposit.due
            ? t('invoice.pdf.depositBy', 'Of that in advance by {date}', { date: deposit.due })
            : t('invoice.pdf.deposit', 'Of that in advance'),
          amount: 'percent' in deposit ? formatPercent(deposit.percent, locale) : deposit.amount,
        },
      ]
    : []

interface TotalsLook {
  color: string
  /** The size of the sum to pay. */
  fontSize: number
}

/** The sums below the lines, and why there is no tax where there is none. */
export function totalsBlock(context: LineContext, { color, fontSize }: TotalsLook): Content {
  const { payload, paper, theme } = context
  const { t, locale } = paper
  const row = ({ label, amount }: TotalRow): Content[] => [
    { text: pdfRuns(label), color: theme.secondary },
    {
      text: typeof amount === 'number' ? formatSum(amount, locale) : amount,
      alignment: 'right',
      color: theme.secondary,
    },
  ]
  const sum = { bold: true, color, fontSize }
  const total: Content[] = [
    {
      text: t('invoice.pdf.total', 'Total {currency}', { currency: payload.currency ?? 'EUR' }),
      ...sum,
    },
    { text: formatSum(payload.total ?? 0, locale), alignment: 'right', ...sum },
  ]
  const above = totalRows(context).map(row)
  const body = [...above, total, ...[...containedRows(context), ...depositRows(context)].map(row)]
  const table: Column = {
    // The text of a down payment has number, date, net and tax.
    width: payload.deductions?.length ? 300 : 220,
    table: { widths: ['*', 'auto'], body },
    layout: {
      hLineWidth: (line) => (line === above.length && line > 0 ? 0.75 : 0),
      hLineColor: () => theme.text,
      vLineWidth: () => 0,
      paddingLeft: () => 0,
      paddingRight: () => 0,
      paddingTop: (line) => (line === above.length ? 5 : 2),
      paddingBottom: () => 2,
    },
  }
  return {
    unbreakable: true,
    margin: [0, 4, 0, 0],
    stack: [
      { columns: [{ width: '*', text: '' }, table] },
      ...(payload.vatExemptionNote
        ? [
            {
              text: pdfRuns(payload.vatExemptionNote),
              margin: [0, 8, 0, 0] as [number, number, number, number],
            },
          ]
        : []),
    ],
  }
}

/** "2% discount if paid within 10 days."; empty without terms that mean something. */
export function skontoText({ skonto }: Pick<ComposerPayload, 'skonto'>, { t, locale }: LineContext['paper']) {
  const { percent = 0, withinDays = 0 } = skonto ?? {}
  if (!Number.isFinite(percent) || !Number.isFinite(withinDays) || percent <= 0 || withinDays <= 0) return ''
  return t('invoice.pdf.skontoNote', '{percent}% discount if paid within {withinDays} days.', {
    percent: new Intl.NumberFormat(locale, { maximumFractionDigits: 2 }).format(percent),
    withinDays,
  })
}
