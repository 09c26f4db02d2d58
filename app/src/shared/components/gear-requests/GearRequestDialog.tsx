import { useGearRequests } from '@/core/gear-requests'
import { useTranslation } from '@/i18n'
import { Dialog, Skeleton } from '@/shared/components'
import { GearRequestDetails } from './GearRequestDetails'
import { GearRequestStatusChip } from './GearRequestStatusChip'

/** A request, opened where the gear stands that it is about. */
export default function GearRequestDialog({
  requestId,
  onClose,
}: {
  requestId: string
  onClose: () => void
}) {
  const { t } = useTranslation()
  const { requests, isLoading } = useGearRequests()
  const request = requests.find(({ id }) => id === requestId)
  return (
    <Dialog
      isOpen
      width={560}
      title={request?.owner_name || t('gearRequest.title', 'Gear request')}
      onClose={onClose}
    >
      {request ? (
        <>
          <GearRequestStatusChip request={request} />
          <GearRequestDetails request={request} />
        </>
      ) : isLoading ? (
        <Skeleton />
      ) : (
        <p>{t('gearRequest.missing', 'This request is no longer there.')}</p>
      )}
    </Dialog>
  )
}
