/*
 * Lists gear requests in a drawer, split into received and sent, with figures above the received
 * ones and a button that lengthens the list. Which card is open is up to the parent: openId comes
 * in, and onOpen asks for a change. The drawer itself holds only the chosen tab and the number of
 * cards to show. The figures count all received requests, not just the cards on view.
 */
import { useMemo, useState } from 'react'
import { useGearRequests } from '@/core/gear-requests'
import { type GearRequest, isAgreed, isEnded } from '@/data/gear-requests'
import { useTranslation } from '@/i18n'
import { Button, Drawer, ErrorState, Segmented, Skeleton, Slate, SlateCell } from '@/shared/components'
import { GearRequestDetails, GearRequestStatusChip } from '@/shared/components/gear-requests'
import { formatPercent } from '@/shared/utils/quantity'
import { titleOfRequest } from './WaitingRequests'
import './RequestsDrawer.css'

/**
 * Also the step by which "Show more" lengthens the list: 50, 100, 150.
 */
const shownAtFirst = 50

interface RequestsDrawerProps {
  /** The request that a notification or a card leads to. */
  openId: string | null
  /**
   * Called with null when the open card is to be closed.
   */
  onOpen: (id: string | null) => void
  onClose: () => void
}

/** Everything that others ask for, and what the user has asked of others. */
export default function RequestsDrawer({ openId, onOpen, onClose }: RequestsDrawerProps) {
  const { t } = useTranslation()
  const { incoming, own, isLoading, isError, refetch } = useGearRequests()
  // Undefined until the user picks a tab, so the default can still follow the requests as they
  // come in.
  const [chosen, setChosen] = useState<'incoming' | 'own'>()
  // Shared by both tabs: after one "Show more" either of them shows up to 100 cards.
  const [limit, setLimit] = useState(shownAtFirst)
  // A picked tab wins. Otherwise the sent side opens if it holds openId, or if it alone has
  // requests: 2 sent and 0 received open "own", 2 sent and 1 received open "incoming" unless
  // openId is one of the sent.
  const tab =
    chosen ??
    (own.some(({ id }) => id === openId) || (own.length > 0 && !incoming.length) ? 'own' : 'incoming')
  // This is the array the hook gave out, so the sort below works on a copy. There, an ended
  // request counts as 1 and sinks below those with 0; as the sort is stable, both groups keep
  // their order.
  const all = tab === 'own' ? own : incoming
  // What still needs somebody stands first.
  const shown = useMemo(() => [...all].sort((a, b) => Number(isEnded(a)) - Number(isEnded(b))), [all])
  // An error takes the place of the list only when there is nothing to show, so requests that were
  // read before stay in view. Loading is asked before emptiness, or the text for an empty list
  // would appear while requests are still on their way.
  return (
    <Drawer isOpen width={480} title={t('gearRequest.requests', 'Requests')} onClose={onClose}>
      <div className="gear-requests">
        <Segmented
          label={t('gearRequest.side', 'Whose requests')}
          value={tab}
          onChange={setChosen}
          segments={[
            { value: 'incoming', label: t('gearRequest.incoming', 'Received'), count: incoming.length },
            { value: 'own', label: t('gearRequest.own', 'Sent'), count: own.length },
          ]}
        />
        {tab === 'incoming' && <RequestStatistics requests={incoming} />}
        {isError && !all.length ? (
          <ErrorState
            title={t('gearRequest.unread', 'Requests can’t be read now')}
            primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void refetch() }}
          />
        ) : isLoading ? (
          <Skeleton />
        ) : shown.length ? (
          <ul>
            {shown.slice(0, limit).map((request) => (
              <RequestCard
                key={request.id}
                request={request}
                isIncoming={tab === 'incoming'}
                isOpen={openId === request.id}
                onToggle={() => onOpen(openId === request.id ? null : request.id)}
              />
            ))}
          </ul>
        ) : (
          <p className="muted">
            {tab === 'incoming'
              ? t('gearRequest.noIncoming', 'No incoming gear requests')
              : t(
                  'gearRequest.noOwn',
                  'You have asked nobody yet. Do that in a gear list, where the gear stands.',
                )}
          </p>
        )}
        {shown.length > limit && (
          <Button size="sm" onClick={() => setLimit(limit + shownAtFirst)}>
            {t('gearRequest.more', 'Show more')}
          </Button>
        )}
      </div>
    </Drawer>
  )
}

interface RequestCardProps {
  request: GearRequest
  /**
   * Decides whose name the card shows: that of the requester on a received request, that of the
   * owner on a sent one.
   */
  isIncoming: boolean
  isOpen: boolean
  onToggle: () => void
}

function RequestCard({ request, isIncoming, isOpen, onToggle }: RequestCardProps) {
  const { t } = useTranslation()
  // The first filled field wins, so an empty name gives way to the company, and that to the mail
  // address.
  const other = isIncoming
    ? request.requester_name || request.requester_company || request.requester_email
    : request.owner_name
  // The details are mounted only while the card is open, so state held inside them is lost when it
  // closes.
  return (
    <li className="ui-card">
      <button type="button" aria-expanded={isOpen} onClick={onToggle}>
        <span className="grow">
          <b className="clip">{titleOfRequest(t, request)}</b>
          <small className="muted clip">{other}</small>
        </span>
        <GearRequestStatusChip request={request} />
      </button>
      {isOpen && <GearRequestDetails request={request} />}
    </li>
  )
}

function RequestStatistics({ requests }: { requests: readonly GearRequest[] }) {
  const { t } = useTranslation()
  // Also keeps the division below from 0 / 0, which would show as NaN.
  if (!requests.length) return null
  // Takes several statuses, because the negotiating cell adds up two of them.
  const count = (...statuses: string[]) => requests.filter(({ status }) => statuses.includes(status)).length
  // The share of all received requests, with those still pending in the total: 3 agreed of 8 are
  // 37.5, rounded to 38.
  const conversion = Math.round((100 * requests.filter(isAgreed).length) / requests.length)
  return (
    <Slate>
      <SlateCell caption={t('gearRequest.pending', 'Pending')}>{count('requested')}</SlateCell>
      <SlateCell caption={t('gearRequest.negotiating', 'Negotiating')}>
        {count('quoted', 'renegotiating')}
      </SlateCell>
      <SlateCell caption={t('gearRequest.conversion', 'Conversion')}>{formatPercent(conversion)}</SlateCell>
    </Slate>
  )
}
