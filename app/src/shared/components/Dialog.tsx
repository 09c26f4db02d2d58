import { Dialog as Base } from '@base-ui/react/dialog'
import { X } from 'lucide-react'
import { type FormEvent, type ReactNode, use } from 'react'
import { useTranslation } from '@/i18n'
import { InDraft } from '@/shared/contexts/inDraft'
import { useSwipeToClose } from '@/shared/hooks/ui/useSwipeToClose'
import { typeOnward } from '@/shared/utils/typeOnward'
import { IconButton } from './Button'
import { ModalShell, type ModalShellProps } from './ModalShell'
import './Dialog.css'

export interface DialogProps extends Omit<ModalShellProps, 'label'> {
  /** Says the action, such as "Export gear list". */
  title: ReactNode
  description?: ReactNode
  /** The buttons at the end, Cancel first. */
  actions?: ReactNode
  /** A fact at the left of the buttons, such as "66 of 96 items". */
  summary?: ReactNode
  /** The dialog asks before typed text is lost: Escape in a field belongs to it, and takes nothing back. */
  isDraft?: boolean
  /** Makes the dialog a form: Enter and its submit button call this. */
  onSubmit?: () => void
}

/** A dialog; on phones a sheet at the bottom. */
export function Dialog({
  title,
  description,
  actions,
  summary,
  isDraft,
  onSubmit,
  children,
  ...modal
}: DialogProps) {
  const { t } = useTranslation()
  const isWithinDraft = use(InDraft)
  const swipe = useSwipeToClose(modal.onClose)
  const content = (
    <>
      <div className="ui-dialog-head" {...swipe}>
        <i className="ui-grab phone" aria-hidden="true" />
        {/* A `header` would count as a second banner of the page. */}
        <div className="ui-dialog-title">
          <Base.Title>{title}</Base.Title>
          <IconButton icon={X} label={t('ui.close', 'Close')} onClick={modal.onClose} />
        </div>
      </div>
      <div className="ui-dialog-body">
        {description && <Base.Description className="secondary">{description}</Base.Description>}
        <InDraft value={isDraft ?? isWithinDraft}>{children}</InDraft>
      </div>
      {actions && (
        <footer>
          <span className="muted grow">{summary}</span>
          {actions}
        </footer>
      )}
    </>
  )
  const handleSubmit = (event: FormEvent) => {
    event.preventDefault()
    // A form in a dialog that a page's form opened would otherwise send that one too.
    event.stopPropagation()
    onSubmit?.()
  }
  return (
    <ModalShell {...modal}>
      {onSubmit ? (
        <form
          className="contents"
          noValidate
          onSubmit={handleSubmit}
          onKeyDown={(event) => typeOnward(event.nativeEvent, event.currentTarget)}
        >
          {content}
        </form>
      ) : (
        content
      )}
    </ModalShell>
  )
}
