import { excludeFromInsurance } from '@/core/owned-gear/insurance'
import { offerUndo } from '@/core/records'
import { useTranslation } from '@/i18n'

/** Leaves items out of insurance or takes them in, and offers the way back. */
export function useInsuranceExclusion() {
  const { tPlural } = useTranslation()
  return (ids: readonly string[], isExcluded: boolean) => {
    const changes = excludeFromInsurance(ids, isExcluded)
    if (!changes.length) return
    offerUndo(
      isExcluded
        ? tPlural('insurance.excludedToast', changes.length, {
            one: '{count} item excluded from insurance',
            other: '{count} items excluded from insurance',
          })
        : tPlural('insurance.includedToast', changes.length, {
            one: '{count} item included in insurance',
            other: '{count} items included in insurance',
          }),
      changes,
    )
  }
}
