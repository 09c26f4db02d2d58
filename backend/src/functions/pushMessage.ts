import { generateRequestDetails, type PushSubscription } from 'web-push'
import type { ReadSetting } from '../environment'
import { postPublic } from './fetchPublic'

export interface PushKeys {
  publicKey: string
  privateKey: string
  /** Whom a push service may write to: an address that begins with https: or mailto: */
  subject: string
}

/** The message as `sw.ts` shows it. */
export interface PushMessage {
  title: string
  body: string
  /** A later message with the same one takes its place. */
  tag: string
  /** A path of the application. */
  route: string
  /** The device may have rung it by itself. */
  isReminder?: boolean
  isSilent?: boolean
}

export type Delivery = 'sent' | 'gone' | 'unreached'

const patience = 10_000
const secondsOfNews = 24 * 60 * 60

/** Sends a message that only the subscribed browser can read. The address is a stranger's word: see `fetchPublic`. */
async function sendPushMessage(
  subscriptionJson: string,
  message: PushMessage,
  vapidDetails: PushKeys,
  /** A device that is off until then need not hear it. */
  secondsOfUse = secondsOfNews,
): Promise<Delivery> {
  let details: ReturnType<typeof generateRequestDetails>
  try {
    const subscription = JSON.parse(subscriptionJson) as PushSubscription
    details = generateRequestDetails(subscription, JSON.stringify(message), {
      vapidDetails,
      TTL: secondsOfUse,
      urgency: 'high',
    })
  } catch {
    return 'gone' // Keys that are none will never work.
  }
  try {
    const { endpoint, headers, body } = details
    const status = await postPublic(endpoint, { headers, body: body ?? Buffer.alloc(0), patience })
    if (status === 404 || status === 410) return 'gone'
    return status >= 200 && status < 300 ? 'sent' : 'unreached'
  } catch {
    return 'unreached'
  }
}

export interface PushSubscriptionRow {
  endpoint: string
  subscription_json: string
  language: 'en' | 'de'
}

/** Sends a message to each of these devices. Answers which could not be reached, and which are gone for good. */
export async function sendToDevices(
  subscriptions: readonly PushSubscriptionRow[],
  messageIn: (language: 'en' | 'de') => PushMessage,
  keys: PushKeys | null,
  secondsOfUse?: number,
): Promise<{ unreached: string[]; gone: string[] }> {
  const deliveries = await Promise.all(
    (keys ? subscriptions : []).map(async ({ endpoint, subscription_json, language }) => ({
      endpoint,
      delivery: await sendPushMessage(subscription_json, messageIn(language), keys as PushKeys, secondsOfUse),
    })),
  )
  const having = (wanted: Delivery) =>
    deliveries.filter(({ delivery }) => delivery === wanted).map(({ endpoint }) => endpoint)
  return { unreached: having('unreached'), gone: having('gone') }
}

/** The keys with which this server signs messages; null where it has none. */
export function readPushKeys(setting: ReadSetting): PushKeys | null {
  const publicKey = setting('PUSH_PUBLIC_KEY')
  const privateKey = setting('PUSH_PRIVATE_KEY')
  if (!publicKey || !privateKey) return null
  const origin = setting('PUBLIC_ORIGIN') ?? ''
  const subject = origin.startsWith('https:') ? origin : 'mailto:no-reply@localhost'
  return { publicKey, privateKey, subject }
}
