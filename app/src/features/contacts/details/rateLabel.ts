import type { Contact, ContactRate } from '@/data/records/contacts'
import type { Translate } from '@/i18n'
import { formatCurrency } from '@/shared/utils/currency'

const periodLabel = (t: Translate, period: string): string => {
  switch (period) {
    case 'hour':
      return t('contacts.rate.hour', '/hr')
    case 'day':
      return t('contacts.rate.day', '/day')
    case 'week':
      return t('contacts.rate.week', '/wk')
    default:
      return `/${period}`
  }
}

/** What somebody asks for, as amount and period; words stay as they were written. */
export function rateLabel(rate: Contact['rate'], t: Translate): { amount: string; period?: string } | null {
  if (rate === undefined || rate === null || rate === '') return null
  if (typeof rate === 'string') return { amount: rate }
  const { amount, currency, period }: ContactRate = typeof rate === 'number' ? { amount: rate } : rate
  const code = /^[A-Za-z]{3}$/.test(currency ?? '') ? currency : undefined
  const value = Number(amount) || 0
  return {
    amount: formatCurrency(value, code, { decimals: Number.isInteger(value) ? 0 : 2 }),
    period: periodLabel(t, period || 'day'),
  }
}
