import { useTranslation } from '@/i18n'
import './Legend.css'

interface LegendProps {
  /** `color` is a token, such as "var(--v2-strip-ext-day)". */
  categories: readonly { id: string; name: string; color: string }[]
}

/** What the colours of a view mean. */
export function Legend({ categories }: LegendProps) {
  const { t } = useTranslation()
  if (!categories.length) return null
  return (
    <p className="color-legend">
      {t('preproduction.legend', 'Legend:')}
      {categories.map(({ id, name, color }) => (
        <span key={id}>
          <i style={{ background: `rgb(${color})` }} />
          {name}
        </span>
      ))}
    </p>
  )
}
