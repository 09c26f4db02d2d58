import { changePolicies } from '@/core/owned-gear/insurance'
import { takeBack } from '@/core/records'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { InsuranceEntry } from './useInsuranceValuation'

/** Takes all policies from items and sets, and offers the way back. */
export function useRemovePolicies() {
  const { t, tPlural } = useTranslation()
  return (entries: readonly InsuranceEntry[]) => {
    const changes = changePolicies(
      entries.map(({ id }) => id),
      () => [],
    )
    showToast({
      message: tPlural('insurance.policiesRemoved', changes.length, {
        one: '{count} item has no policy now',
        other: '{count} items have no policy now',
      }),
      action: { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) },
    })
  }
}
