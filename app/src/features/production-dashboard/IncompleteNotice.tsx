import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'

/** Stands above sums that lack what only the server knows. */
export function IncompleteNotice() {
  const { t } = useTranslation()
  return (
    <Notice tone="warning">
      {t(
        'productionDashboard.noHandIns',
        'Hours and expenses of your crew could not be loaded. The budgets here leave them out.',
      )}
    </Notice>
  )
}
