import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import './Spinner.css'

const sizes = { xs: 1, sm: 1.25, md: 2, lg: 2.5, xl: 4 } as const

interface SpinnerProps {
  size?: keyof typeof sizes
  /** A text colour such as "text-quiet". */
  color?: string
  className?: string
}

export function Spinner({ size = 'md', color = 'text-brand-text', className }: SpinnerProps) {
  const { t } = useTranslation()
  const label = t('common.loading', 'Loading…')
  const length = `${sizes[size] ?? sizes.md}rem`
  return (
    <span
      role="status"
      aria-label={label}
      className={classNames('inline-grid place-items-center', className)}
    >
      <span
        className={classNames('ui-spinner ui-turning', color)}
        style={{ width: length, height: length }}
      />
      <span className="sr-only">{label}</span>
    </span>
  )
}
