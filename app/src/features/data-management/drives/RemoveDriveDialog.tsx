/*
 * Puts one question and hands the answer to the caller, without any state of its own. Cancelling
 * or closing calls `onClose` and removes nothing. The other two buttons call `onRemove` alone, so
 * the caller has to take the dialog away as well, as DrivesStep does by clearing `leaving`.
 */
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'

interface RemoveDriveDialogProps {
  name: string
  onClose: () => void
  /**
   * With `isLost` true, DrivesStep also notes the drive in `lostDrives`; with false it only leaves
   * the list.
   */
  onRemove: (how: { isLost: boolean }) => void
}

/** Asks what has become of a drive with copies on it: a broken one keeps no card safe. */
export function RemoveDriveDialog({ name, onClose, onRemove }: RemoveDriveDialogProps) {
  const { t } = useTranslation()
  return (
    <Dialog
      isOpen
      title={t('dataManagement.drives.remove', 'Remove {name}', { name })}
      width={440}
      onClose={onClose}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button onClick={() => onRemove({ isLost: true })}>
            {t('dataManagement.drives.lost', 'Broken or lost')}
          </Button>
          <Button variant="primary" onClick={() => onRemove({ isLost: false })}>
            {t('dataManagement.drives.kept', 'They still exist')}
          </Button>
        </>
      }
    >
      <p>
        {t(
          'dataManagement.drives.stillThere',
          'Cards were copied to it. Do these copies still exist, such as with post-production?',
        )}
      </p>
    </Dialog>
  )
}
