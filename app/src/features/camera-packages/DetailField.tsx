import { ChevronDown } from 'lucide-react'
import { type ReactNode, use, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Popover } from '@/shared/components'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { classNames } from '@/shared/utils/classNames'
import './DetailField.css'

interface DetailFieldProps {
  label: string
  labelEnd?: ReactNode
  hint?: ReactNode
  className?: string
  /** What is chosen, in a few words. */
  summary: string
  /** Opens the form in a dialog, where a small panel would not hold it. */
  inDialog?: boolean
  children: ReactNode
}

/** A field for several things at once: it sums them up and opens their form. */
export function DetailField({
  label,
  labelEnd,
  hint,
  className,
  summary,
  inDialog = false,
  children,
}: DetailFieldProps) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const isPhone = useMediaQuery('(max-width: 767px)')
  // Whoever may only read opens it too: the summary has no notes and no steps.
  const isEmpty = use(ReadOnly) && !summary
  const asDialog = inDialog || isPhone
  const trigger = (
    <button
      type="button"
      className={classNames('ui-field ui-select', isEmpty && 'is-static')}
      disabled={isEmpty}
      aria-label={`${label}: ${summary || t('cameraPackage.none', 'None')}`}
      onClick={asDialog ? () => setIsOpen(true) : undefined}
    >
      {summary ? (
        <span className="grow clip">{summary}</span>
      ) : (
        <span className="grow ph">{t('cameraPackage.none', 'None')}</span>
      )}
      {!isEmpty && <ChevronDown />}
    </button>
  )
  return (
    <div className={classNames('ui-label', className)}>
      <div className="cap">
        <span>{label}</span>
        {labelEnd && <span>{labelEnd}</span>}
      </div>
      {asDialog ? (
        <>
          {trigger}
          <Dialog
            isOpen={isOpen}
            savesAtOnce
            onClose={() => setIsOpen(false)}
            title={label}
            actions={
              <Button variant="primary" onClick={() => setIsOpen(false)}>
                {t('cameraPackage.done', 'Done')}
              </Button>
            }
          >
            {children}
          </Dialog>
        </>
      ) : (
        <Popover
          trigger={trigger}
          label={label}
          className="detail-panel"
          isOpen={isOpen}
          onOpenChange={setIsOpen}
        >
          {children}
        </Popover>
      )}
      {hint && <p className="ui-field-hint">{hint}</p>}
    </div>
  )
}
