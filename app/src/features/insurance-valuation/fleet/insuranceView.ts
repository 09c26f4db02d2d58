import { type InsuranceStatus, insuranceStatuses } from '@/data/insurance'
import type { Translate } from '@/i18n'
import type { ListGroup } from '@/shared/components/ListPage'
import type { InsuranceEntry } from './useInsuranceValuation'

export const views = ['insured', 'uninsured', 'expiring', 'expired', 'excluded', 'noValue'] as const
/** Which part of the list is shown; null is all of it. */
export type InsuranceView = InsuranceStatus | 'excluded' | 'noValue' | null

export const isInView = (entry: InsuranceEntry, view: InsuranceView): boolean => {
  if (view === null) return true
  if (view === 'excluded' || entry.isExcluded) return view === 'excluded' && entry.isExcluded
  return view === 'noValue' ? entry.value === 0 : entry.cover.status === view
}

export const sortColumns = ['name', 'status', 'insuranceValue', 'value'] as const
export interface InsuranceOrder {
  by: (typeof sortColumns)[number]
  isDescending: boolean
}

const rankOf = ({ isExcluded, cover }: InsuranceEntry) =>
  isExcluded ? insuranceStatuses.length : insuranceStatuses.indexOf(cover.status)

/** Puts entries in order. By status, what needs a person stands first; what has no value is last in both directions. */
export function orderEntries(
  entries: readonly InsuranceEntry[],
  { by, isDescending }: InsuranceOrder,
): ListGroup<InsuranceEntry>[] {
  const sign = isDescending ? -1 : 1
  // Entries are in the order of their names already.
  if (by === 'name') return [{ id: 'all', entries: isDescending ? entries.toReversed() : entries }]
  const sorted = entries.toSorted((a, b) => {
    if (by === 'status') return sign * (rankOf(a) - rankOf(b)) || b.value - a.value
    const one = a[by] || null
    const other = b[by] || null
    if (one === null || other === null) return Number(one === null) - Number(other === null)
    return sign * (one - other)
  })
  return [{ id: 'all', entries: sorted }]
}

export function viewLabel(t: Translate, view: InsuranceView): string {
  switch (view) {
    case 'insured':
      return t('insurance.status.insured', 'Insured')
    case 'uninsured':
      return t('insurance.status.uninsured', 'Uninsured')
    case 'expiring':
      return t('insurance.status.expiring', 'Expiring')
    case 'expired':
      return t('insurance.status.expired', 'Expired')
    case 'excluded':
      return t('insurance.status.excluded', 'Excluded')
    case 'noValue':
      return t('insurance.status.noValue', 'No value')
    case null:
      return t('insurance.all', 'All')
  }
}
