import { getCurrentUid } from '@/data/auth/authState'
import { fetchFunction } from '@/data/auth/fetchFunction'
import { readClaims, readStoredSession } from '@/data/auth/storedSession'
import { needBackendClient } from '@/data/backendClient'
import { isOfflineCachingOn, precacheWorker } from '@/data/offline'
import { getLocale } from '@/i18n'
import { getSetting, setSetting } from '@/shared/services/settings'
import { isMutedOnDevices } from '../applyRemoteNotificationPrefs'
import { persistableTypes } from '../notificationConfig'
import { forgetPlanOnServer } from '../reminders/planOnServer'
import {
  pruneGonePushSubscription,
  registerPushSubscription,
  unregisterPushSubscription,
  vapidKeyToUint8Array,
} from './pushSubscriptionService'

/** What the server last heard of this device. */
const sentKey = 'push.registered'
interface Registered {
  userId: string
  endpoint: string
  facts: string
}
const readSent = () => getSetting<Registered | null>(sentKey, null)

/** The worker that also keeps the pages here; none where that is switched off, or the browser has no messages. */
async function findPushManager(): Promise<PushManager | null> {
  const registration = await navigator.serviceWorker?.getRegistration(precacheWorker)
  return registration?.pushManager ?? null
}

/** On the first visit the worker is still on its way. */
async function awaitPushManager(): Promise<PushManager | null> {
  if (!isOfflineCachingOn()) return null // It would never come.
  return (await navigator.serviceWorker?.ready)?.pushManager ?? null
}

async function register(userId: string, subscription: PushSubscription): Promise<void> {
  const mutedTypes = persistableTypes.filter(isMutedOnDevices)
  const language = getLocale()
  // The server tells a device nothing more once its session has ended: of the next one it has to hear.
  const session = readClaims((await readStoredSession())?.access_token).session_id
  const facts = JSON.stringify([userId, subscription, language, mutedTypes, session])
  const sent = readSent()
  if (sent?.facts === facts) return
  const backendClient = await needBackendClient()
  await registerPushSubscription({ backendClient, userId, subscription, language, mutedTypes })
  setSetting(sentKey, { userId, endpoint: subscription.endpoint, facts })
  // Until a device wanted messages the server kept no reminders: they are sent anew.
  forgetPlanOnServer()
  // The browser has put a new one in the place of the last.
  if (sent && sent.endpoint !== subscription.endpoint)
    await pruneGonePushSubscription({ backendClient, endpoint: sent.endpoint })
}

/** "unavailable": this browser, or this installation, takes no messages. */
export type PushState = 'on' | 'off' | 'denied' | 'unavailable'

export async function readPushState(): Promise<PushState> {
  if (typeof Notification === 'undefined') return 'unavailable'
  const manager = (await findPushManager()) ?? (await awaitPushManager())
  if (!manager || !getCurrentUid()) return 'unavailable'
  if (Notification.permission === 'denied') return 'denied'
  return (await manager.getSubscription()) && readSent() ? 'on' : 'off'
}

/** Lets the server tell this device of news although no page is open. Call it on a click: the browser asks then. */
export async function turnPushOn(): Promise<PushState> {
  if ((await Notification.requestPermission()) !== 'granted') return readPushState()
  const manager = await findPushManager()
  const userId = getCurrentUid()
  if (!manager || !userId) return 'unavailable'
  const answer = await fetchFunction('push-key', {})
  if (!answer.ok) throw new Error(`The server named no key for messages (${answer.status})`)
  const { publicKey } = await answer.json()
  const options = { userVisibleOnly: true, applicationServerKey: vapidKeyToUint8Array(publicKey) }
  const subscription = await manager.subscribe(options).catch(async (error: unknown) => {
    // A subscription for the key of another server is in the way.
    const former = await manager.getSubscription()
    if (!former) throw error
    await former.unsubscribe()
    return manager.subscribe(options)
  })
  await register(userId, subscription)
  return 'on'
}

export async function turnPushOff(): Promise<PushState> {
  const subscription = await (await findPushManager())?.getSubscription()
  const userId = getCurrentUid()
  // First here: without a network the server finds out with its next message.
  await subscription?.unsubscribe()
  setSetting(sentKey, null)
  if (subscription && userId) {
    await unregisterPushSubscription({
      backendClient: await needBackendClient(),
      userId,
      endpoint: subscription.endpoint,
    })
  }
  return 'off'
}

/**
 * Tells the server what has changed about this device, such as its language. Nobody signed in: whoever comes next must
 * not read the last one's messages.
 */
export async function keepPushInStep(userId: string | null): Promise<void> {
  const sent = readSent()
  if (!sent) return
  const subscription = await (await findPushManager())?.getSubscription()
  if (userId === sent.userId) {
    if (subscription) return register(userId, subscription)
    // Browsers end subscriptions now and then; what was allowed once needs no click.
    if (Notification.permission === 'granted') return void (await turnPushOn())
  }
  await subscription?.unsubscribe()
  setSetting(sentKey, null)
}
