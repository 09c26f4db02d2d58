/*
 * Shows the first few requests that wait for the user as cards, and decides for a single request
 * whether it is the user's turn. The list renders whatever it is given and doesn't ask isMyTurn
 * itself, so the caller has to choose the requests. The title is worded in one shared function,
 * which the requests drawer uses too.
 */
import { daysLateOf, type GearRequest } from '@/data/gear-requests'
import { type Translate, useTranslation } from '@/i18n'
import { GearRequestStatusChip } from '@/shared/components/gear-requests'
import './WaitingRequests.css'

export const titleOfRequest = (t: Translate, { project_title }: Pick<GearRequest, 'project_title'>) =>
  project_title || t('gearRequest.untitled', 'Untitled Project')

/** Whether the next word is the user's. */
export function isMyTurn(request: GearRequest, uid: string | null): boolean {
  const { status, owner_user_id, expires_at, cancellation_asked_by: canceller } = request
  // Once confirmed, only a wish to cancel calls for an answer, and not from the one who uttered
  // it.
  if (status === 'confirmed') return !!canceller && canceller !== uid
  // For the owner a new request counts only while it has no expires_at. Returning here keeps the
  // owner away from the rule below.
  if (owner_user_id === uid) return status === 'renegotiating' || (status === 'requested' && !expires_at)
  // For the other side a quote counts, and so does a request that daysLateOf finds late.
  return status === 'quoted' || daysLateOf(request) > 0
}

/**
 * With 5 requests, three cards are shown and a last entry says "2 more".
 */
const mostCards = 3

/** The requests that wait for the user, above the rentals. */
export function WaitingRequests({
  requests,
  onOpen,
}: {
  requests: readonly GearRequest[]
  /** Called with the id of a request, or with "all". */
  onOpen: (id: string) => void
}) {
  const { t, tPlural } = useTranslation()
  if (!requests.length) return null
  return (
    <ul className="waiting-requests" aria-label={t('gearRequest.waiting', 'Requests that wait for you')}>
      {requests.slice(0, mostCards).map((request) => {
        // A public request keeps its items in a different field. A missing list counts as 0 items.
        const count = (request.source === 'public' ? request.requested_items : request.gear_request_items)
          ?.length
        return (
          <li key={request.id}>
            <button type="button" className="ui-card" onClick={() => onOpen(request.id)}>
              <b className="clip">{titleOfRequest(t, request)}</b>
              <small className="muted">
                {tPlural('gearRequest.count', count ?? 0, { one: '{count} item', other: '{count} items' })}
              </small>
              <GearRequestStatusChip request={request} />
            </button>
          </li>
        )
      })}
      {requests.length > mostCards && (
        <li>
          <button type="button" className="muted" onClick={() => onOpen('all')}>
            {t('gearRequest.moreWaiting', '{count} more', { count: requests.length - mostCards })}
          </button>
        </li>
      )}
    </ul>
  )
}
