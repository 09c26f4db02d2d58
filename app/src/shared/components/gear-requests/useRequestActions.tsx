import { type ReactNode, useState } from 'react'
import { getProjectAccess } from '@/core/collab'
import { agreeToQuote, listAgreedGear, moveRentedGear } from '@/core/gear-requests'
import { useProject } from '@/core/projects'
import {
  buildGearRequestReplyMailto,
  findUnlisted,
  type GearRequest,
  isEnded,
  isLentOut,
  isRefused,
} from '@/data/gear-requests'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { useTranslation } from '@/i18n'
import { CounterOfferDialog } from './CounterOfferDialog'
import { EndedDialog } from './EndedDialog'
import { QuoteDialog } from './QuoteDialog'
import { RequestWords, type WordsKind } from './RequestWords'
import { isLentForFree } from './requestLines'
import { useRequestStep } from './useRequestStep'

type Opened = 'quote' | 'counter' | WordsKind

export interface RequestAction {
  id: string
  label: string
  isMain?: boolean
  /** Needs no server. */
  isLocal?: boolean
  href?: string
  run?: () => void
}

/** What one side can do with a request now, and the dialog of what they chose. */
export function useRequestActions(request: GearRequest, uid: string | null) {
  const { t } = useTranslation()
  const { take, isBusy } = useRequestStep()
  const [opened, setOpened] = useState<Opened | null>(null)
  const { id, version, status, source, cancellation_asked_by: canceller } = request
  const isOwner = request.owner_user_id === uid
  const isPublic = source === 'public'
  const isConfirmed = status === 'confirmed'
  const project = useProject(request.project_id ?? '')
  const isPlanned = !isOwner && isLentOut(request) && !!project && getProjectAccess(project.id).canEdit
  const open = (what: Opened) => () => setOpened(what)
  const moveTo = (next: Parameters<typeof moveRentedGear>[1]) => () =>
    void take(() => moveRentedGear(request, next))
  const resolve = (accepts: boolean) => () =>
    void take(() => gearRequestService.resolveGearRequestCancellation(id, version, accepts))

  const when = (isPossible: boolean, action: RequestAction): RequestAction[] => (isPossible ? [action] : [])
  const isAskedToCancel = isConfirmed && !!canceller && canceller !== uid
  const mayQuote = status === 'requested' || (isPublic ? status === 'quoted' : status === 'renegotiating')
  const actions: RequestAction[] = [
    ...when(isAskedToCancel, {
      id: 'cancelled',
      label: t('gearRequest.agreeCancel', 'Cancel it'),
      isMain: true,
      run: resolve(true),
    }),
    ...when(isConfirmed && !!canceller, {
      id: 'keep',
      label: isAskedToCancel
        ? t('gearRequest.keep', 'Keep to it')
        : t('gearRequest.takeBack', 'Don’t cancel after all'),
      run: resolve(false),
    }),
    ...when(isOwner && mayQuote, {
      id: 'quote',
      label:
        isPublic && status === 'quoted'
          ? t('gearRequest.requote', 'Send new quote')
          : t('gearRequest.quote', 'Send quote'),
      isMain: status !== 'quoted',
      run: open('quote'),
    }),
    ...when(!isOwner && status === 'quoted', {
      id: 'agree',
      label: t('gearRequest.agree', 'Accept quote'),
      isMain: true,
      run: () => void take(() => agreeToQuote(request)),
    }),
    ...when(!isOwner && status === 'quoted', {
      id: 'counter',
      label: t('gearRequest.counter', 'Counter-offer'),
      run: open('counter'),
    }),
    ...when(isPlanned && findUnlisted(project, request).length > 0, {
      id: 'list',
      label: t('gearRequest.addToList', 'Add to gear list'),
      isMain: true,
      isLocal: true,
      run: () => listAgreedGear(request),
    }),
    ...when(isOwner && isConfirmed && !canceller, {
      id: 'active',
      label: t('gearRequest.pickedUp', 'Mark picked up'),
      isMain: true,
      run: moveTo('active'),
    }),
    ...when(isOwner && status === 'active', {
      id: 'returned',
      label: t('gearRequest.markReturned', 'Mark returned'),
      isMain: true,
      run: moveTo('returned'),
    }),
    ...when(isOwner && status === 'returned' && !isLentForFree(request), {
      id: 'completed',
      label: t('gearRequest.invoiced', 'Mark invoiced'),
      isMain: true,
      run: moveTo('completed'),
    }),
    ...when(isOwner && isPublic && !isEnded(request), {
      id: 'reply',
      label: t('gearRequest.reply', 'Write a mail'),
      href: buildGearRequestReplyMailto(request, request.requested_items, t),
    }),
    ...when(isOwner && status === 'requested' && !isPublic, {
      id: 'halt',
      label: t('gearRequest.ask', 'Ask back'),
      run: open('halt'),
    }),
    ...when(isOwner && ['requested', 'quoted', 'renegotiating'].includes(status), {
      id: 'decline',
      label: t('gearRequest.decline', 'Decline'),
      run: open('decline'),
    }),
    ...when(
      (!isOwner && ['requested', 'quoted', 'renegotiating'].includes(status)) || (isConfirmed && !canceller),
      { id: 'cancel', label: t('gearRequest.cancel', 'Cancel request'), run: open('cancel') },
    ),
  ]

  const close = () => setOpened(null)
  // What a step of one's own has ended closes by itself.
  const hasEnded =
    isRefused(request) &&
    !(opened === 'cancel' && status === 'cancelled') &&
    !(opened === 'decline' && status === 'declined')
  const dialog: ReactNode =
    opened && hasEnded ? (
      <EndedDialog request={request} isOwner={isOwner} onClose={close} />
    ) : opened === 'quote' ? (
      <QuoteDialog request={request} onClose={close} />
    ) : opened === 'counter' ? (
      <CounterOfferDialog request={request} onClose={close} />
    ) : (
      // The other side may have agreed meanwhile: nobody declines that any more.
      opened &&
      actions.some((action) => action.id === opened) && (
        <RequestWords request={request} kind={opened} onClose={close} />
      )
    )
  return { actions, dialog, isBusy }
}
