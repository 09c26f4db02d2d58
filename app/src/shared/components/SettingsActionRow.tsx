import { ArrowRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { Button, type ButtonVariant, type IconComponent } from './Button'
import { SettingsRow } from './SettingsCard'

interface SettingsActionRowProps {
  title: ReactNode
  description?: ReactNode
  isLoading?: boolean
  onClick: () => void
  loadingLabel?: string
  actionLabel: string
  icon?: IconComponent
  variant?: ButtonVariant
  /** Why the action can't be done now. */
  disabledReason?: string
  /** Stops what is running; offered while it runs. */
  onCancel?: () => void
  /** The name by which a tour finds the button. */
  'data-tour'?: string
}

/** Something to do, with the button that does it. */
export function SettingsActionRow({
  title,
  description,
  isLoading = false,
  onClick,
  loadingLabel,
  actionLabel,
  icon = ArrowRight,
  variant,
  disabledReason,
  onCancel,
  'data-tour': tour,
}: SettingsActionRowProps) {
  const { t } = useTranslation()
  return (
    <SettingsRow title={title} description={description}>
      {isLoading && onCancel && (
        <Button variant="quiet" onClick={onCancel}>
          {t('ui.cancel', 'Cancel')}
        </Button>
      )}
      <Button
        icon={icon}
        variant={variant}
        busy={isLoading}
        disabledReason={disabledReason}
        data-tour={tour}
        onClick={onClick}
      >
        {isLoading && loadingLabel ? loadingLabel : actionLabel}
      </Button>
    </SettingsRow>
  )
}
