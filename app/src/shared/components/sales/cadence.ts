/*
 * Puts a schedule's cadence into words in the current language. The returned function builds the
 * four names on each call and picks one; without `intervalMonths` the custom one counts 1, so
 * "Every 1 month".
 */
import type { RecurringInvoiceSchedule } from '@/data/invoices'
import { useTranslation } from '@/i18n'

/** How often an invoice comes again. */
export function useCadenceName() {
  const { t, tPlural } = useTranslation()
  return ({
    cadence,
    intervalMonths,
  }: Pick<RecurringInvoiceSchedule, 'cadence' | 'intervalMonths'>): string =>
    ({
      monthly: t('accounting.recurring.monthly', 'Every month'),
      quarterly: t('accounting.recurring.quarterly', 'Every quarter'),
      yearly: t('accounting.recurring.yearly', 'Every year'),
      custom: tPlural('accounting.recurring.custom', intervalMonths ?? 1, {
        one: 'Every {count} month',
        other: 'Every {count} months',
      }),
    })[cadence]
}
