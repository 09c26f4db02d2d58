import { useState } from 'react'
import { translatePlural, useTranslation } from '@/i18n'
import { Button, Dialog, Notice, Segmented } from '@/shared/components'
import { useSyncStatus } from '@/shared/hooks/sync/useSyncStatus'
import { showToast } from '@/shared/services/showToast'

interface SignOutDialogProps {
  onClose: () => void
  /** Answers false when the person cancelled the backup that comes before their data is cleared. */
  onSignOut: (clearData: boolean) => Promise<boolean>
}

export function SignOutDialog({ onClose, onSignOut }: SignOutDialogProps) {
  const { t } = useTranslation()
  const { pendingCount } = useSyncStatus()
  const [choice, setChoice] = useState<'keep' | 'remove'>('keep')
  const [isBusy, setIsBusy] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)

  const signOut = async () => {
    setIsBusy(true)
    setHasFailed(false)
    try {
      const isDone = await onSignOut(choice === 'remove')
      if (isDone && choice === 'remove') return // The page loads anew.
      setIsBusy(false)
      if (!isDone) return
      showToast({
        type: 'success',
        message: t('account.signOut.done', 'Signed out. Your data is still on this device.'),
      })
      onClose()
    } catch {
      setIsBusy(false)
      setHasFailed(true)
    }
  }
  return (
    <Dialog
      isOpen
      onClose={() => !isBusy && onClose()}
      onSubmit={() => void signOut()}
      width={480}
      title={t('account.signOut.title', 'Sign out on this device')}
      actions={
        <>
          <Button onClick={onClose} disabled={isBusy}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button type="submit" variant={choice === 'remove' ? 'danger' : 'primary'} busy={isBusy}>
            {choice === 'remove'
              ? t('account.signOut.removeAction', 'Sign out and remove')
              : t('account.signOut.action', 'Sign out')}
          </Button>
        </>
      }
    >
      {hasFailed && (
        <Notice tone="error">
          {t('account.signOut.failed', 'That did not work, and nothing was removed. Try again.')}
        </Notice>
      )}
      <Segmented
        label={t('account.signOut.data', 'Data on this device')}
        value={choice}
        onChange={setChoice}
        segments={[
          { value: 'keep', label: t('account.signOut.keep', 'Keep my data here') },
          { value: 'remove', label: t('account.signOut.remove', 'Remove it') },
        ]}
      />
      <p className="secondary">
        {choice === 'keep'
          ? t('account.signOut.keepText', 'Everything goes on working here as before, without the cloud.')
          : t(
              'account.signOut.removeText',
              'For a borrowed device. What the cloud does not have yet is saved as a backup file first: take it with you, or others can open it.',
            )}
      </p>
      {choice === 'keep' && pendingCount > 0 && (
        <p>
          {translatePlural('account.signOut.waiting', pendingCount, {
            one: '{count} change is only on this device. It goes to your account once you sign in here again.',
            other:
              '{count} changes are only on this device. They go to your account once you sign in here again.',
          })}
        </p>
      )}
    </Dialog>
  )
}
