import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice } from '@/shared/components'
import type { useInvoiceEditorLock } from './useInvoiceEditorLock'
import { useRelativeAge } from './useRelativeAge'

type Lock = ReturnType<typeof useInvoiceEditorLock>

function useHolder({ foreignLock }: Lock): string {
  const { t } = useTranslation()
  const age = useRelativeAge(foreignLock?.openedAt ?? null)
  const device = foreignLock?.deviceLabel || t('invoices.editor.lock.unknownDevice', 'another device')
  const open = t('invoices.editor.lock.openOn', 'Open on {deviceLabel}.', { deviceLabel: device })
  return age ? `${open} ${t('invoices.editor.lock.since', 'Since {age}.', { age })}` : open
}

/** Says that another window has the invoice, and how to get it. */
export function ReadOnlyOverlay({ lock }: { lock: Lock }) {
  const { t } = useTranslation()
  const holder = useHolder(lock)
  return (
    <Notice
      role="status"
      title={t(
        'invoices.editor.lock.readOnlyOverlay',
        'Read-only — another session is editing this invoice.',
      )}
      actions={
        <Button size="sm" onClick={() => void lock.takeOver()}>
          {t('invoices.editor.lock.takeOver', 'Take over session')}
        </Button>
      }
    >
      {lock.foreignLock && holder}
    </Notice>
  )
}

/** Asked when somebody opens what is being edited elsewhere. */
export function CollisionDialog({ lock }: { lock: Lock }) {
  const { t } = useTranslation()
  const holder = useHolder(lock)
  const { showCollisionModal, onCollisionModalChoice: choose } = lock
  return (
    <Dialog
      isOpen={showCollisionModal}
      title={t('invoices.editor.lock.title', 'This invoice is open elsewhere')}
      description={`${holder} ${t('invoices.editor.lock.text', 'Nothing is lost: all that was typed there is saved.')}`}
      width={480}
      onClose={() => choose('read-only')}
      actions={
        <>
          <Button onClick={() => choose('cancel')}>{t('ui.cancel', 'Cancel')}</Button>
          <Button onClick={() => choose('read-only')}>
            {t('invoices.editor.lock.readOnly', 'Only read')}
          </Button>
          <Button variant="primary" onClick={() => choose('take-over')}>
            {t('invoices.editor.lock.takeOver', 'Take over session')}
          </Button>
        </>
      }
    >
      {null}
    </Dialog>
  )
}
