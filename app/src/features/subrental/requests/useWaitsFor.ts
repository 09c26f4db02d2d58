import { useGearRequests } from '@/core/gear-requests'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'

/** "Waits for Dora", once the owner has asked to cancel what was agreed; undefined otherwise. */
export function useWaitsFor({ gear_request_id }: RentalTransaction): string | undefined {
  const { t } = useTranslation()
  const { incoming, uid } = useGearRequests(!!gear_request_id)
  const request = gear_request_id ? incoming.find(({ id }) => id === gear_request_id) : undefined
  return request?.status === 'confirmed' && request.cancellation_asked_by === uid
    ? t('subrentals.waitsFor', 'Waits for {name}', {
        name: request.requester_name || t('gearRequest.otherSide', 'They'),
      })
    : undefined
}
