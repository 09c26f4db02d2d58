import { useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'

interface UnclaimedDataDialogProps {
  answer: (isTaken: boolean) => void
}

const mostNames = 3

/** Nothing is sent or fetched while it waits. */
export function UnclaimedDataDialog({ answer }: UnclaimedDataDialogProps) {
  const { t, tPlural } = useTranslation()
  const projects = useAppState((state) => state.projects).filter(({ deletedAt }) => !deletedAt)
  const names = projects.slice(0, mostNames).map(({ name }) => name)
  const others = projects.length - names.length
  return (
    <Dialog
      isOpen
      onClose={() => answer(false)}
      keepOpenOutside
      role="alertdialog"
      title={t('sync.unclaimed.title', 'Whose data is on this device?')}
      description={t(
        'sync.unclaimed.text',
        'It was made without an account, and yours holds other data. Nothing has been sent yet.',
      )}
      actions={
        <>
          <Button onClick={() => answer(false)}>
            {t('sync.unclaimed.leave', 'Leave them here, this isn’t my device')}
          </Button>
          <Button variant="primary" onClick={() => answer(true)}>
            {t('sync.unclaimed.take', 'Take them into your account')}
          </Button>
        </>
      }
    >
      {names.length > 0 && (
        <p>
          {names.join(', ')}
          {others > 0 &&
            ` ${tPlural('sync.unclaimed.more', others, {
              one: 'and {count} more project',
              other: 'and {count} more projects',
            })}`}
        </p>
      )}
    </Dialog>
  )
}
