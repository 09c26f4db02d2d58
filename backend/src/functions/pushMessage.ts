import { generateRequestDetails, type PushSubscription } from 'web-push'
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
}

export type Delivery = 'sent' | 'gone' | 'unreached'

const patience = 10_000
const secondsOfUse = 24 * 60 * 60

/** Sends a message that only the subscribed browser can read. The address is a stranger's word: see `fetchPublic`. */
export async function sendPushMessage(
  subscriptionJson: string,
  message: PushMessage,
  vapidDetails: PushKeys,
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
