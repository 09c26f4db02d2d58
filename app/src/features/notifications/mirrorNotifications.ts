import { subscribeToRecords } from '@/core/records'
import { getAuthState, getOwnerUid, subscribeToOwner } from '@/data/auth'
import { consentStore } from '@/data/auth/cloudSyncConsent'
import { notificationCenterService, sendUnsent, setMirrorAccount } from '@/data/notifications'
import { preferences } from '@/data/records/preferences'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'

const restMs = 5 * 60_000
/** No type stays in the bell for longer. What has to go sooner, each device puts away itself. */
const longestDays = 90

const signedInUid = () => {
  const { status, user } = getAuthState()
  return status === 'signedIn' || status === 'expired' ? (user?.uid ?? null) : null
}

const maySend = () =>
  navigator.onLine !== false &&
  getAuthState().status === 'signedIn' &&
  getOwnerUid() !== null &&
  consentStore.getState().status === 'granted'

/** Messages that reach this device while no page is open belong to whoever is signed in. */
async function keepPush(userId: string | null) {
  try {
    const { keepPushInStep } = await import('@/data/notifications/push')
    await keepPushInStep(userId)
  } catch (error) {
    reportWarn({
      message: 'The messages to this device are not in step',
      error,
      source: 'mirrorNotifications',
    })
  }
}

/** Keeps the notifications of a person's devices alike, for as long as they agree that data leaves this one. */
export default function mirrorNotifications(): void {
  let userId: string | null | undefined
  let couldSend = false
  let readAt = 0

  async function exchange() {
    const uid = userId
    if (!uid) return
    readAt = Date.now()
    const { batchArchiveOldNotifications, fetchCloudNotifications } = await import(
      '@/data/notifications/cloud'
    )
    const steps = [
      () => keepPush(uid),
      sendUnsent,
      () => batchArchiveOldNotifications(uid, longestDays),
      async () => {
        const before = await notificationCenterService.getAllNotifications({ includeArchived: true })
        await notificationCenterService.mergeCloudNotifications(await fetchCloudNotifications(uid), before)
      },
    ]
    // Whoever signs out meanwhile is asked about no more.
    for (const step of steps) {
      if (userId === uid && maySend()) await step()
    }
  }
  const look = () =>
    void exchange().catch((error: unknown) =>
      reportWarn({
        message: 'The notifications of other devices are unknown',
        error,
        source: 'mirrorNotifications',
      }),
    )
  const follow = () => {
    const next = consentStore.getState().status === 'withdrawn' ? null : signedInUid()
    if (next !== userId) {
      userId = next
      setMirrorAccount(next ? { userId: next, maySend } : null)
      couldSend = false
      if (!next) void keepPush(next)
    }
    const canSend = Boolean(userId) && maySend()
    const isDue = canSend && (!couldSend || Date.now() - readAt > restMs)
    couldSend = canSend
    if (isDue) look()
  }
  eventBus.subscribe('notifications:due', look)
  eventBus.subscribe('notifications:told', (row) => {
    if (!userId || !maySend()) return
    void import('@/data/notifications/cloud').then(({ fromRow }) =>
      notificationCenterService.mergeCloudNotifications([fromRow(row as Parameters<typeof fromRow>[0])]),
    )
  })
  subscribeToOwner(follow)
  consentStore.subscribe(follow)
  // What is muted is no news for this device either.
  subscribeToRecords([preferences.key], () => {
    if (userId && maySend()) void keepPush(userId)
  })
  for (const name of ['online', 'offline', 'focus']) window.addEventListener(name, follow)
  follow()
}
