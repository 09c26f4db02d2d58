/*
 * Tells the user that the other side wants to cancel a confirmed request, and offers the answers
 * to it. CancelWishNotice decides whether there is such a wish; CancelWish words it and runs the
 * answer. The split lets the hooks of CancelWish count on a request being there.
 */
import { useGearRequests } from '@/core/gear-requests'
import type { GearRequest } from '@/data/gear-requests'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useRequestActions } from '@/shared/components/gear-requests'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'

function CancelWish({ request, uid }: { request: GearRequest; uid: string | null }) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const { actions, isBusy } = useRequestActions(request, uid)
  // There may be several cancellation messages. The last one from whoever asks now is taken, so
  // neither an older one nor one by the other side stands as the reason.
  const reason = request.gear_request_messages?.findLast(
    ({ type, sender_user_id: sender }) => type === 'cancellation' && sender === request.cancellation_asked_by,
  )?.message
  return (
    <Notice
      tone="warning"
      title={t('gearRequest.wantsCancel', '{name} wants to cancel this.', {
        name: request.requester_name || t('gearRequest.otherSide', 'They'),
      })}
      actions={actions
        .filter(({ id }) => id === 'cancelled' || id === 'keep')
        .map(({ id, label, run }) => (
          <Button key={id} size="sm" busy={isBusy} disabledReason={offline} onClick={run}>
            {label}
          </Button>
        ))}
    >
      {reason}
    </Notice>
  )
}

/** Whoever rents the gear doesn't need it any more: until its owner has answered, it stays booked. */
export function CancelWishNotice({ rental: { gear_request_id } }: { rental: RentalTransaction }) {
  const { incoming, uid } = useGearRequests(!!gear_request_id)
  const request = gear_request_id ? incoming.find(({ id }) => id === gear_request_id) : undefined
  // The user's own wish is left out, since the answer is up to the other side: if u1 asked, u2
  // sees the notice and u1 doesn't.
  const asker = request?.status === 'confirmed' && request.cancellation_asked_by
  return request && asker && asker !== uid ? <CancelWish request={request} uid={uid} /> : null
}
