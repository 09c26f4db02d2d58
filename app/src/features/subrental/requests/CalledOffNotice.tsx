/*
 * Warns on a rental that is promised while the received request behind it is refused, and offers a
 * mail to the requester. If either doesn't hold, nothing is rendered.
 */
import { Mail } from 'lucide-react'
import { useGearRequests } from '@/core/gear-requests'
import { buildGearRequestReplyMailto, isRefused } from '@/data/gear-requests'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isPromised } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'

/** A request that was canceled stays so for whoever asked, though its rental is accepted again: a person has to tell them. */
export function CalledOffNotice({ rental }: { rental: RentalTransaction }) {
  const { t } = useTranslation()
  const isMeant = isPromised(rental)
  // A hook has to run at each render, so the condition goes in as an argument and not around the
  // call.
  const { incoming } = useGearRequests(isMeant)
  // Without a match among the received requests the notice stays away.
  const request = incoming.find(({ id }) => id === rental.gear_request_id)
  if (!isMeant || !request || !isRefused(request)) return null
  // Without a mail address the warning still shows, only without its link.
  const { requester_email, requested_items } = request
  return (
    <Notice
      tone="warning"
      actions={
        requester_email && (
          <a className="ui-button sm" href={buildGearRequestReplyMailto(request, requested_items, t)}>
            <Mail aria-hidden="true" />
            {t('gearRequest.reply', 'Write a mail')}
          </a>
        )
      }
    >
      {t(
        'subrentals.calledOff',
        'The request for this gear is canceled. Tell whoever asked that you accept it again.',
      )}
    </Notice>
  )
}
