import { useTranslation } from '@/i18n'
import { AmountField } from '@/shared/components/AmountField'
import { setOwnInsuranceRate } from '../budgetEdits'
import type { Budget } from '../useBudget'

/** What insuring own gear costs, where none of its policies says so. */
export function OwnGearFields({ budget: { project } }: { budget: Budget }) {
  const { t } = useTranslation()
  return (
    <AmountField
      label={t('billing.insurance.ownShare', 'Insurance, share of its price')}
      suffix="%"
      value={project.settings?.insuranceSettings?.owned?.ratePercent}
      onChange={(share) => setOwnInsuranceRate(project.id, share)}
    />
  )
}
