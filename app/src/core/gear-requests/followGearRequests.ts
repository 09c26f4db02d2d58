import { queryClient } from '@/core/query'
import { getRecord } from '@/core/records'
import {
  changedLoanOf,
  daysLateOf,
  dueDayOf,
  type GearRequest,
  isAgreed,
  isLentOut,
  rentalIdOf,
  requestStatusOf,
} from '@/data/gear-requests'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { enqueueEmailNotification, notificationCenterService } from '@/data/notifications'
import {
  lateLoanNewsOf,
  notifyGearPartialAcceptance,
  notifySubrentalStatus,
} from '@/data/notifications/factories'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { getLocale } from '@/i18n'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { bridgeAcceptedGearRequests } from './bridgeRequests'
import { followAgreedPrices } from './followAgreedPrices'
import { mailCalledOff } from './mailCalledOff'
import { forgetMoved, noteMovedLoans, readMoved } from './movedLoans'
import { noteRefusals } from './noteRefusals'
import { requestsKey } from './requestsKey'
import { followTrash, tellKept } from './tellKept'

const hourMs = 3_600_000

const readMailed = () => getSetting<Record<string, number>>('gear_requests_mailed', {})
/** Requests with changes of which nobody was told yet, as the last mail is not an hour old. */
const readUnmailed = () => getSetting<string[]>('gear_requests_unmailed', [])
const mayMail = (id: string) => Date.now() - (readMailed()[id] ?? 0) >= hourMs

/** Whoever has no account hears of changes by mail, and reads them at the link to their quote. */
async function tellStranger({ id, source, requester_email }: GearRequest): Promise<void> {
  if (source !== 'public') return
  const others = readUnmailed().filter((other) => other !== id)
  // The link shows each change, and a person gets few mails in an hour: that the gear won't come has to reach them, too.
  setSetting('gear_requests_unmailed', mayMail(id) ? others : [...others, id])
  if (!mayMail(id)) return
  setSetting('gear_requests_mailed', { ...readMailed(), [id]: Date.now() })
  const data = { requestId: id, language: getLocale() }
  await enqueueEmailNotification('gear_changed', null, data, requester_email)
}

/** One mail tells of all that has changed within the hour. */
async function tellUnmailed(requests: readonly GearRequest[]): Promise<void> {
  for (const id of readUnmailed().filter(mayMail)) {
    const request = requests.find((one) => one.id === id)
    if (request && isLentOut(request)) await tellStranger(request)
    else
      setSetting(
        'gear_requests_unmailed',
        readUnmailed().filter((other) => other !== id),
      )
  }
}

const isBackAt = (status: string | null | undefined): boolean =>
  status === 'returned' || status === 'completed'

/** The rental says how far it is, and what is lent until when; the request repeats that for whoever has the gear. */
async function tellMoved(requests: readonly GearRequest[]): Promise<void> {
  for (const id of readMoved()) {
    const request = requests.find((one) => one.id === id)
    const rental = getRecord(rentalTransactions, rentalIdOf({ id }))
    const status = requestStatusOf(rental?.status)
    if (request && isAgreed(request)) {
      // The link of a stranger knows no "Returned": it counts what is back.
      const isLast = request.source === 'public' && isLentOut(request) && isBackAt(status)
      const back = isLast && rental && changedLoanOf(request, rental)
      const counted = back ? await gearRequestService.changeAgreedGear(id, request.version, back) : null
      if (counted?.error) continue
      const { version } = counted?.data ?? request
      const isCancelled = rental?.status === 'cancelled' && request.status === 'confirmed'
      const answer =
        isCancelled && !request.cancellation_asked_by
          ? await gearRequestService.cancelGearRequest(id, version)
          : status && status !== request.status
            ? await gearRequestService.moveGearRequest(id, version, status)
            : null
      if (answer?.error) continue // The next round tries again.
      if (answer?.data?.status === 'cancelled') await mailCalledOff(request)
      const now = { ...request, ...answer?.data }
      const changed = rental && !isCancelled && changedLoanOf(now, rental)
      // Whoever has given everything back has nothing to hear of.
      if (changed && isLentOut(now)) {
        if ((await gearRequestService.changeAgreedGear(id, now.version, changed)).error) continue
        await tellStranger(request)
      }
    }
    // What has changed while the server was told comes with the next round.
    if (getRecord(rentalTransactions, rentalIdOf({ id })) === rental) forgetMoved(id)
  }
}

/** What a colleague can't lend has to be found elsewhere. */
async function tellPartial(requests: readonly GearRequest[], uid: string): Promise<void> {
  const told = getSetting<string[]>('gear_requests_partial', [])
  for (const { id, status, requester_user_id, owner_user_id, project_title, ...request } of requests) {
    if (requester_user_id !== uid || status !== 'requested' || told.includes(id)) continue
    const answers = (request.gear_request_items ?? []).map(({ item_status }) => item_status)
    const declinedCount = answers.filter((answer) => answer === 'declined').length
    if (!declinedCount) continue
    setSetting('gear_requests_partial', [...told.slice(-200), id])
    await notifyGearPartialAcceptance({
      requestId: id,
      projectTitle: project_title ?? '',
      ownerName: request.owner_name ?? '',
      acceptedCount: answers.length - declinedCount,
      declinedCount,
    })
  }
}

/** Whoever borrows hears once of each day on which the gear was due, as long as it is not back. */
async function tellLate(requests: readonly GearRequest[], uid: string): Promise<void> {
  for (const request of requests) {
    const { id, requester_user_id, owner_name } = request
    if (requester_user_id !== uid) continue
    const due = daysLateOf(request) ? dueDayOf(request) : undefined
    const { [id]: known, ...others } = getSetting<Record<string, string>>('gear_requests_late', {})
    if (known === due) continue
    setSetting('gear_requests_late', due ? { ...others, [id]: due } : others)
    if (known) await notificationCenterService.deleteNotification(lateLoanNewsOf(id, known))
    if (!due) continue
    await notifySubrentalStatus({
      transactionId: `${id}:${due}`,
      renterName: owner_name ?? '',
      status: 'borrowed',
      route: `/subrentals?request=${id}`,
    })
  }
}

/**
 * Keeps the requests of a person as the server has them, and does what follows from them: what was agreed becomes a
 * rental. Answers how to stop.
 */
export async function followGearRequests(uid: string): Promise<() => void> {
  let isRunning = false
  let isAsked = false
  const lookOnce = async () => {
    const requests = await gearRequestService.listGearRequests()
    queryClient.setQueryData(requestsKey(uid), requests)
    await bridgeAcceptedGearRequests(requests, uid)
    await noteRefusals(requests, uid)
    followAgreedPrices(requests, uid)
    await tellPartial(requests, uid)
    await tellLate(requests, uid)
    await tellKept(requests, uid)
    await tellUnmailed(requests)
    if (!readMoved().length) return
    await tellMoved(requests)
    queryClient.setQueryData(requestsKey(uid), await gearRequestService.listGearRequests())
  }
  /** Looks again, never twice at once: two looks would write the same things down. */
  const lookAgain = async () => {
    isAsked = true
    if (isRunning) return
    isRunning = true
    try {
      while (isAsked) {
        isAsked = false
        await lookOnce()
      }
    } catch (error) {
      reportWarn({ message: 'Gear requests are read later', error, source: 'followGearRequests' })
    }
    isRunning = false
  }
  const look = () => void lookAgain()
  const stopRentals = noteMovedLoans(look)
  const stopTrash = followTrash(look)
  const { unsubscribe } = await gearRequestService.subscribeToRequests(uid, look, look, undefined, look)
  // A try that failed for want of a network comes again with the next exchange.
  const stopSync = eventBus.subscribe('SYNC.COMPLETED', () => {
    if (readMoved().length || readUnmailed().some(mayMail)) look()
  })
  return () => {
    unsubscribe()
    stopRentals()
    stopTrash()
    stopSync()
  }
}
