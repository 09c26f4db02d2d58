import { type GearRequest, gearRequestStatusName } from '@/data/gear-requests'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'

interface EndedDialogProps {
  request: GearRequest
  isOwner: boolean
  onClose: () => void
}

/**
 * Takes the place of a step that nobody needs any more, as the request has ended meanwhile. Before both agree, whoever asks
 * withdraws, and whoever owns the gear declines: what one has ended on another device names nobody.
 */
export function EndedDialog({ request, isOwner, onClose }: EndedDialogProps) {
  const { t } = useTranslation()
  const { status, requester_name, owner_name } = request
  const name = (isOwner ? requester_name : owner_name) || t('gearRequest.otherSide', 'They')
  const title =
    status === 'cancelled' && isOwner
      ? t('gearRequest.withdrawn', '{name} has withdrawn this', { name })
      : status === 'declined' && !isOwner
        ? t('gearRequest.refusedBy', '{name} has declined this', { name })
        : gearRequestStatusName(t, status)
  return (
    <Dialog
      isOpen
      title={title}
      actions={
        <Button variant="primary" onClick={onClose}>
          {t('ui.close', 'Close')}
        </Button>
      }
      onClose={onClose}
    >
      <p>{t('gearRequest.ended', 'There is nothing left to do here.')}</p>
    </Dialog>
  )
}
