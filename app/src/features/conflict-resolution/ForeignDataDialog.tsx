import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { eventBus } from '@/shared/services/eventBus'

interface ForeignDataDialogProps {
  /** Whose records are on this device; empty where that is not known. */
  name: string
  unsent: number
  signOut: () => void
  onClose: () => void
}

/** Asks whose data lies on this device. Nothing syncs meanwhile: two people's projects would end in one account. */
export function ForeignDataDialog({ name, unsent, signOut, onClose }: ForeignDataDialogProps) {
  const { t } = useTranslation()
  const leave = (next: () => void) => () => {
    onClose()
    next()
  }
  return (
    <Dialog
      isOpen
      onClose={leave(signOut)}
      keepOpenOutside
      role="alertdialog"
      title={t('sync.foreign.title', 'This device holds another account’s data')}
      description={
        name
          ? t('sync.foreign.owner', 'It belongs to {name}. None of it goes to your account.', { name })
          : t('sync.foreign.unknown', 'None of it goes to your account.')
      }
      actions={
        <>
          <Button onClick={leave(signOut)}>{t('sync.foreign.signOut', 'Sign out')}</Button>
          <Button variant="danger" onClick={leave(() => eventBus.publish('factory-reset:open'))}>
            {t('sync.foreign.clear', 'Save a backup and clear the device')}
          </Button>
        </>
      }
    >
      <p>
        {unsent === 0
          ? t('sync.foreign.allSent', 'Everything is in the cloud of its owner.')
          : unsent === 1
            ? t('sync.foreign.oneUnsent', 'One change is only on this device.')
            : t('sync.foreign.unsent', '{count} changes are only on this device.', { count: unsent })}
      </p>
      <p>
        {t(
          'sync.foreign.deleted',
          'If that was your account and it no longer exists, keep the backup and import it afterwards: the cloud gives nothing back.',
        )}
      </p>
    </Dialog>
  )
}
