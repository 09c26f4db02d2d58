import { useTranslation } from '@/i18n'

interface UnitsBackProps {
  returned: number
  quantity: number
}

/** "2 of 4 are back", for whoever still has the others. */
export function UnitsBack({ returned, quantity }: UnitsBackProps) {
  const { t } = useTranslation()
  if (!returned) return null
  return (
    <small className="muted">
      {t('gearRequest.partBack', '{count} of {total} are back', { count: returned, total: quantity })}
    </small>
  )
}
