import { useTranslation } from '@/i18n'

interface UnitsBackProps {
  returned: number
  quantity: number
}

/** "2 of 4 are back", for whoever still has the others. */
export function UnitsBack({ returned, quantity }: UnitsBackProps) {
  const { tPlural } = useTranslation()
  if (!returned) return null
  return (
    <small className="muted">
      {tPlural(
        'gearRequest.partBack',
        returned,
        { one: '{count} of {total} is back', other: '{count} of {total} are back' },
        { total: quantity },
      )}
    </small>
  )
}
