import { useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'

/** Stands at takes with equal numbers until somebody corrects one. */
export function DoubledMark() {
  const { t } = useTranslation()
  return (
    <Badge
      tone="warning"
      title={t('cameraLogs.doubledText', 'Another take has this number. The slate says which one is right.')}
    >
      {t('cameraLogs.doubled', 'Number twice')}
    </Badge>
  )
}
