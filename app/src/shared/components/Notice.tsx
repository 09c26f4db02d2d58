import { CircleCheck, Info, OctagonAlert, TriangleAlert, X } from 'lucide-react'
import type { ComponentProps, MouseEvent, ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { IconButton } from './Button'
import './Notice.css'

const icons = { info: Info, success: CircleCheck, warning: TriangleAlert, error: OctagonAlert }

interface NoticeProps extends Omit<ComponentProps<'div'>, 'title'> {
  tone?: keyof typeof icons
  title?: ReactNode
  children?: ReactNode
  /** Buttons below the sentence. */
  actions?: ReactNode
  onClose?: () => void
  closeLabel?: string
  className?: string
}

/** The next message often takes the place of one that was answered: a double press must not answer that, too. */
const keepFromNext = (event: MouseEvent): void => {
  if (event.detail < 2) return
  event.stopPropagation()
  event.preventDefault() // nor does a link load the page anew
}

/** A message inside the page; show one at a time. */
export function Notice({
  tone = 'info',
  title,
  children,
  actions,
  onClose,
  closeLabel,
  className,
  ...rest
}: NoticeProps) {
  const { t } = useTranslation()
  const Icon = icons[tone]
  return (
    <div
      {...rest}
      className={classNames('ui-notice', `tone-${tone}`, className)}
      role={tone === 'error' ? 'alert' : 'note'}
    >
      <Icon />
      <div className="grow">
        {title && <b>{title}</b>}
        {children && <div className="secondary">{children}</div>}
        {actions && (
          <div className="line ui-notice-actions" onClickCapture={keepFromNext}>
            {actions}
          </div>
        )}
      </div>
      {onClose && (
        <IconButton
          icon={X}
          size="sm"
          label={closeLabel ?? t('ui.dismiss', 'Dismiss')}
          onClickCapture={keepFromNext}
          onClick={onClose}
        />
      )}
    </div>
  )
}
