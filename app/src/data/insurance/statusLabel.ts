import type { Translate } from '@/i18n'
import type { InsuranceStatus } from './cover'
import type { InsuranceSource, LapseReason } from './projectInsurance'

/** A status as lists and papers say it. "rental" is gear of rental houses, which has no policy of the user's. */
export function insuranceStatusLabel(status: InsuranceStatus | 'rental', t: Translate): string {
  switch (status) {
    case 'insured':
      return t('insurance.status.insured', 'Insured')
    case 'expiring':
      return t('insurance.status.expiring', 'Expiring')
    case 'expired':
      return t('insurance.status.expired', 'Expired')
    case 'uninsured':
      return t('insurance.status.uninsured', 'Uninsured')
    case 'rental':
      return t('insurance.status.rental', 'Rental')
    default:
      return status ?? ''
  }
}

/** Why an item of a project is no good cover. */
export function lapseLabel(reason: LapseReason, t: Translate): string {
  switch (reason) {
    case 'no_insurance':
      return t('insurance.gap.none', 'Not insured')
    case 'expired':
      return t('insurance.gap.expired', 'Policy has expired')
    case 'no_value':
      return t('insurance.gap.value', 'Value is missing')
  }
}

export function sourceLabel(source: InsuranceSource, t: Translate): string {
  switch (source) {
    case 'owned':
      return t('insurance.source.owned', 'Owned gear')
    case 'rental':
      return t('insurance.source.rental', 'Rental houses')
    case 'subrental':
      return t('insurance.source.subrental', 'Sub-rentals')
  }
}

/** Says of a sum how much of it nobody has named: "" where everything is known. */
export const estimatedText = (totalEstimated: number, money: (amount: number) => string, t: Translate) =>
  totalEstimated > 0
    ? t('insurance.estimatedPart', '{amount} of it is estimated by the device library.', {
        amount: money(totalEstimated),
      })
    : ''
