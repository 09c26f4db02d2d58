import type { Translate } from '@/i18n'
import type { ListColumn } from '@/shared/components/ListPage'
import { policyName } from '@/shared/components/policies/policyWords'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'
import { formatAmount } from '@/shared/utils/readAmount'
import { CoverStatus } from './CoverStatus'
import type { InsuranceEntry } from './useInsuranceValuation'

/** How many, what, under which policy, whether that covers it, and what it is worth. */
export const insuranceColumns = (t: Translate, locale: string): readonly ListColumn<InsuranceEntry>[] => [
  {
    id: 'units',
    width: 48,
    onPhone: 'start',
    cell: ({ units }) => (
      <span className="units">
        <b>{units}</b>×
      </span>
    ),
  },
  {
    id: 'name',
    label: t('insurance.itemOrSet', 'Item or set'),
    onPhone: 'name',
    isSortable: true,
    cell: ({ name }) => name || t('ownedGear.unnamed', 'Without a name'),
  },
  {
    id: 'policy',
    label: t('insurance.policy', 'Policy'),
    from: 560,
    cell: ({ cover: { policy } }) =>
      policy && (
        <span className="clip secondary">
          {[policyName(policy), policy.expiry_date && formatDate(policy.expiry_date)]
            .filter(Boolean)
            .join(', ')}
        </span>
      ),
  },
  {
    id: 'status',
    label: t('insurance.state', 'Status'),
    width: 118,
    onPhone: 'detail',
    isSortable: true,
    cell: ({ cover, isExcluded }) => <CoverStatus status={isExcluded ? 'excluded' : cover.status} />,
  },
  {
    id: 'insuranceValue',
    label: t('insurance.insuranceValue', 'Insurance value'),
    width: 112,
    from: 780,
    isNumber: true,
    isSortable: true,
    cell: ({ insuranceValue }) => (
      <span className="secondary">{insuranceValue !== null && formatAmount(insuranceValue, locale)}</span>
    ),
  },
  {
    id: 'value',
    label: t('ownedGear.valueIn', 'Value, {currency}', { currency: getCurrencySign(locale) }),
    width: 92,
    isNumber: true,
    onPhone: 'end',
    isSortable: true,
    cell: ({ value, isEstimated }) =>
      value > 0 ? `${isEstimated ? '≈ ' : ''}${formatAmount(value, locale)}` : '–',
  },
]
