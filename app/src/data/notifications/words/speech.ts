import type { Locale, Translate, TranslatePlural } from '@/i18n'
import { fillPlaceholders } from '@/i18n/lookup'
import { numberFormat } from '@/shared/utils/numberFormat'
import { currencyUnit } from '@/shared/utils/readAmount'

/** The language in which something is said: that of the reader, not of whoever caused it. */
export interface Speech {
  t: Translate
  tPlural: TranslatePlural
  locale: Locale
}

export interface Wording {
  title: string
  message: string
}

/** Other places keep the words as they are stored, such as older versions and the account's other applications. */
export const english: Speech = {
  locale: 'en',
  t: (_key, text, variables) => fillPlaceholders(text, variables),
  tPlural: (_key, count, text, variables) =>
    fillPlaceholders(count === 1 ? text.one : text.other, { count, ...variables }),
}

/** What follows only where there is something to say. */
export const sentences = (...parts: (string | false | undefined)[]): string => parts.filter(Boolean).join(' ')

/** "5.00 €"; empty where nothing is known. */
export const money = ({ locale }: Speech, amount: number | undefined, currency = 'EUR'): string =>
  typeof amount === 'number' && Number.isFinite(amount)
    ? `${numberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits: 2 }).format(amount)} ${currencyUnit(currency)}`
    : ''

/** What screens call a field or a kind of record: "dueDate" is the due date. */
export const nameOfField = ({ t }: Speech, field: string): string =>
  t(`sync.fields.${field}`, field.replace(/([a-z])([A-Z])/g, '$1 $2').toLowerCase())
