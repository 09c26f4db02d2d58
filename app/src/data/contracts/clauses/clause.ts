import { dayNumber } from '@common/wallTime'
import type { ContractFormData, ContractLanguage, ContractParty } from '@/data/records/contracts'
import { formatDate } from '@/shared/utils/dates'
import { type AgreedDay, agreedDaysOf } from '../agreedDays'
import { contractCurrency } from '../contractRules'
import { resolveContractTariff } from '../contractTariffExtensions'

/** A piece of a clause. Clauses hold what people typed and are shown to strangers, so they are never markup. */
export interface ClauseRun {
  text: string
  bold?: true
  /** Stands where a value is missing. */
  isMissing?: true
}

export type ClauseText = ClauseRun[]

export interface Clause {
  title: string
  /** Paragraphs. */
  text: ClauseText[]
}

export const plain = (text: string): ClauseRun => ({ text })
export const bold = (text: string): ClauseRun => ({ text, bold: true })
export const missing = (text: string): ClauseRun => ({ text, isMissing: true })
/** A line for a fee that nobody has written yet, in the money of the contract. */
export const missingFee = (line: string, formData: ContractFormData): ClauseRun =>
  missing(line.replace('EUR', contractCurrency(formData)))
export const orMissing = (text: string | undefined, label: string): ClauseRun =>
  text?.trim() ? plain(text.trim()) : missing(label)

const placeOf = ({ zip, city }: ContractParty) => [zip, city].filter(Boolean).join(' ')
const join = (...parts: string[]) =>
  parts
    .map((part) => part.trim())
    .filter(Boolean)
    .join(', ')

export const producerName = ({ name, company }: ContractParty): string => join(name, company)
export const addressLine = (party: ContractParty): string => join(party.street, placeOf(party))

const locales: Record<ContractLanguage, string> = { de: 'de-DE', en: 'en-GB', fr: 'fr-FR', it: 'it-IT' }

export const money = (amount: number, language: ContractLanguage): string =>
  amount.toLocaleString(locales[language], { minimumFractionDigits: 2, maximumFractionDigits: 2 })

export const number = (figure: number, language: ContractLanguage): string =>
  figure.toLocaleString(locales[language])

/** "3 April 2027" */
export function day(date: string, language: ContractLanguage): string {
  const [year, month, dayOfMonth] = date.split('-').map(Number)
  if (!year || !month || !dayOfMonth) return date
  return new Date(Date.UTC(year, month - 1, dayOfMonth)).toLocaleDateString(locales[language], {
    timeZone: 'UTC',
    day: 'numeric',
    month: 'long',
    year: 'numeric',
  })
}

type Forms = Record<AgreedDay['type'], [one: string, many: string]>

/** "3.4.", as the period above names the year; a longer one needs it with each day. */
const shortDay = (date: string): string => {
  const [, month, dayOfMonth] = date.split('-').map(Number)
  return month && dayOfMonth ? `${dayOfMonth}.${month}.` : date
}

/** Kinds of days by their weight: a day that is there for two things is of the last of these. */
const byWeight = ['travel', 'strike', 'prep', 'shooting'] as const

/** "3 shooting days: 1.3., 2.3., …", a line for each kind of day. */
export function scheduleLines({ duration }: ContractFormData, forms: Forms, colon = ': '): string[] {
  const agreed = agreedDaysOf(duration)
  const all = agreed.map(({ date }) => date).sort()
  const isLong = dayNumber(all.at(-1)) - dayNumber(all.find(Boolean)) >= 365
  const typeOf = new Map(
    byWeight.flatMap((type) =>
      agreed.flatMap(({ type: own, date }) => (own === type && date ? [[date, type] as const] : [])),
    ),
  )
  return (['prep', 'shooting', 'strike', 'travel'] as const).flatMap((type) => {
    const dated = [...typeOf].flatMap(([date, own]) => (own === type ? [{ date }] : []))
    const undated = agreed.filter((entry) => entry.type === type && !entry.date)
    const days = [...dated, ...undated]
    if (!days.length) return []
    const dates = days
      .map(({ date }) => date)
      .filter(Boolean)
      .sort()
    const label = forms[type][days.length === 1 ? 0 : 1]
    const list = dates.map((date) => (isLong ? formatDate(date) : shortDay(date))).join(', ')
    return `${days.length} ${label}${list ? `${colon}${list}` : ''}`
  })
}

export const halfDayHours = ({ compensation }: ContractFormData): number =>
  compensation.travelDayRules?.halfDayMaxHours ?? 5

export const isGerman = (tariffId: string): boolean =>
  resolveContractTariff(tariffId).agreement?.country === 'DE'

/** Full and half day rate, as they are written; a line to fill in without one. */
export function dayRates(formData: ContractFormData, language: ContractLanguage, net: string) {
  const rate = formData.compensation.dayRate ?? 0
  const write = (amount: number) =>
    rate > 0 ? `${money(amount, language)} ${contractCurrency(formData)} ${net}` : '_____'
  return { full: write(rate), half: write(rate / 2) }
}
