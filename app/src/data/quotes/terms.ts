import { dayNumber } from '@common/wallTime'
import type { Quote, QuoteCrewLine } from '@/data/records/customerQuotes'
import { formatCurrency } from '@/shared/utils/currency'
import { dateForCustomer } from '@/shared/utils/paperDates'
import { formatQuantity } from '@/shared/utils/quantity'
import { isOnQuote } from './crewLines'
import { hasPerDiem, namedPerDiem } from './perDiems'

const names = [
  'baseRate',
  'baseHours',
  'overtimeRate',
  'nightSurcharge',
  'sundaySurcharge',
  'holidaySurcharge',
  'perDiemRate',
  'shootDays',
  'periodStart',
  'periodEnd',
  'role',
  'currency',
] as const

type Values = Partial<Record<(typeof names)[number], string>>

const nobody: QuoteCrewLine = { id: '', baseHours: 0 }

/** Whose work the customer buys. Where nobody is on the quote, that is whoever writes it. */
function peopleOf(quote: Quote): readonly QuoteCrewLine[] {
  const { crewLines = [] } = quote
  const sold = crewLines.filter((crew) => isOnQuote(quote, crew))
  return sold.length ? sold : [crewLines.find(({ isMe }) => isMe) ?? crewLines[0] ?? nobody]
}

/** The meals of somebody. Where others on the quote have a line for theirs, it isn't for all. */
const mealsOf = (crew: QuoteCrewLine, quote: Quote, people: readonly QuoteCrewLine[]) =>
  people.length > 1 && !hasPerDiem(quote, crew) && people.some((one) => hasPerDiem(quote, one))
    ? undefined
    : namedPerDiem(quote, crew)

/** What the terms say of one person. */
function valuesOf(crew: QuoteCrewLine, quote: Quote, people: readonly QuoteCrewLine[]): Values {
  const { currency = 'EUR', language = 'de', leistungsdatumStart: start, leistungsdatumEnd: end } = quote
  const { dayRate, baseHours = 10, surchargeModel, role } = crew
  const { overtimePercent, nightPercent, sundayPercent, holidayPercent } = surchargeModel ?? {}
  // New people and meals begin at 0, until somebody says what they cost.
  const money = (amount: number | undefined) =>
    amount ? formatCurrency(amount, currency, { locale: language }) : undefined
  const number = (value: number) => formatQuantity(value, language)
  const percent = (value: number | undefined) => (value === undefined ? undefined : `${number(value)} %`)
  const days = dayNumber(end || start) - dayNumber(start) + 1
  const overtime =
    dayRate && overtimePercent !== undefined
      ? (dayRate / (baseHours || 10)) * (1 + overtimePercent / 100)
      : undefined
  return {
    baseRate: money(dayRate),
    baseHours: baseHours ? number(baseHours) : undefined,
    overtimeRate: money(overtime),
    nightSurcharge: percent(nightPercent),
    sundaySurcharge: percent(sundayPercent),
    holidaySurcharge: percent(holidayPercent),
    perDiemRate: money(mealsOf(crew, quote, people)?.unitPrice),
    shootDays: days > 0 ? number(crew.days ?? days) : undefined,
    role,
  }
}

/** What the terms can name in double braces. What the quote doesn't know stays, so that its writer sees the gap. */
export function termsVariables(quote: Quote): Values {
  const { currency = 'EUR', language = 'de', leistungsdatumStart: start, leistungsdatumEnd: end } = quote
  const people = peopleOf(quote).map((crew, _, all) => valuesOf(crew, quote, all))
  /** One value where it holds for all, or each with its person. */
  const together = (name: keyof Values): string | undefined => {
    const known = people.filter((values) => values[name])
    const values = new Set(known.map((one) => one[name]))
    if (name === 'role' || (values.size === 1 && known.length === people.length))
      return [...values].join(', ')
    return known.map((one) => (one.role ? `${one[name]} (${one.role})` : one[name])).join(', ')
  }
  const values: Values = {
    ...Object.fromEntries(names.map((name) => [name, together(name)])),
    periodStart: start ? dateForCustomer(start, language) : undefined,
    periodEnd: end ? dateForCustomer(end, language) : undefined,
    currency,
  }
  return Object.fromEntries(Object.entries(values).filter(([, value]) => value))
}

/** Fills all gaps in one pass: what stands in a name is no gap. */
export function fillTerms(text: string, quote: Quote): string {
  const values: Record<string, string | undefined> = termsVariables(quote)
  return text.replace(/\{\{\s*(\w+)\s*\}\}/g, (whole, name: string) =>
    Object.hasOwn(values, name) ? (values[name] ?? whole) : whole,
  )
}

/** What of the terms has no value, and would reach the customer in its braces. */
export const gapsInTerms = (text: string, quote: Quote): string[] => [
  ...new Set(fillTerms(text, quote).match(/\{\{\s*\w+\s*\}\}/g)),
]
