import { dayNumber } from '@common/wallTime'
import type { Quote } from '@/data/records/customerQuotes'
import { formatCurrency } from '@/shared/utils/currency'
import { dateForCustomer } from '@/shared/utils/paperDates'
import { formatQuantity } from '@/shared/utils/quantity'
import { namedPerDiem } from './perDiems'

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

/** What the terms can name in double braces. What the quote doesn't know stays, so that its writer sees the gap. */
export function termsVariables(quote: Quote): Values {
  const {
    crewLines = [],
    currency = 'EUR',
    language = 'de',
    leistungsdatumStart: start,
    leistungsdatumEnd: end,
  } = quote
  const crew = crewLines.find(({ isMe }) => isMe) ?? crewLines[0]
  const { dayRate, baseHours = 10, surchargeModel, role } = crew ?? {}
  const { overtimePercent, nightPercent, sundayPercent, holidayPercent } = surchargeModel ?? {}
  // New people and meals begin at 0, until somebody says what they cost.
  const money = (amount: number | undefined) =>
    amount ? formatCurrency(amount, currency, { locale: language }) : undefined
  const number = (value: number) => formatQuantity(value, language)
  const percent = (value: number | undefined) => (value === undefined ? undefined : `${number(value)} %`)
  const days = dayNumber(end || start) - dayNumber(start) + 1
  const perDiem = namedPerDiem(quote, crew)
  const values = {
    ...(crew && { baseRate: money(dayRate), baseHours: baseHours ? number(baseHours) : undefined, role }),
    ...(dayRate &&
      overtimePercent !== undefined && {
        overtimeRate: money((dayRate / (baseHours || 10)) * (1 + overtimePercent / 100)),
      }),
    nightSurcharge: percent(nightPercent),
    sundaySurcharge: percent(sundayPercent),
    holidaySurcharge: percent(holidayPercent),
    perDiemRate: money(perDiem?.unitPrice),
    shootDays: days > 0 ? number(crew?.days ?? days) : undefined,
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
