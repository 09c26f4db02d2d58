import Stripe from 'stripe'
import type { ReadSetting } from '../environment'
import { readPaymentSettings } from './paymentSettings'

/** Null where this installation takes no orders. */
export function openPaymentProvider(setting: ReadSetting) {
  const settings = readPaymentSettings(setting)
  if (!settings) return null
  const { key, webhookSecret, address } = settings
  const { protocol, hostname, port } = new URL(address)
  const provider = new Stripe(key, {
    host: hostname,
    port: port || (protocol === 'http:' ? 80 : 443),
    protocol: protocol === 'http:' ? 'http' : 'https',
    httpClient: Stripe.createFetchHttpClient(),
    timeout: 15_000,
    telemetry: false,
  })
  return { provider, webhookSecret }
}

export type PaymentProvider = NonNullable<ReturnType<typeof openPaymentProvider>>

/** What the provider says, if it was really the provider, and lately. Throws for anything else. */
export const readPaymentEvent = async ({ provider, webhookSecret }: PaymentProvider, request: Request) =>
  provider.webhooks.constructEventAsync(
    await request.text(),
    request.headers.get('stripe-signature') ?? '',
    webhookSecret,
    undefined,
    Stripe.createSubtleCryptoProvider(),
  )
