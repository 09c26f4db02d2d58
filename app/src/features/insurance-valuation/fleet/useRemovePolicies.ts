import { changePolicies } from '@/core/owned-gear/insurance'
import { offerUndo } from '@/core/records'
import { useTranslation } from '@/i18n'
import type { InsuranceEntry } from './useInsuranceValuation'

/** Takes all policies from items and sets, and offers the way back. */
export function useRemovePolicies() {
  const { tPlural } = useTranslation()
  return (entries: readonly InsuranceEntry[]) => {
    const changes = changePolicies(
      entries.map(({ id }) => id),
      () => [],
    )
    offerUndo(
      tPlural('insurance.policiesRemoved', changes.length, {
        one: '{count} item has no policy now',
        other: '{count} items have no policy now',
      }),
      changes,
    )
  }
}
