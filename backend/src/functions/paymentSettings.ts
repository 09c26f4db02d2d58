import type { ReadSetting } from '../environment'

/** Null where this installation takes no orders: it needs the payment provider's keys, and somebody who sells. */
export function readPaymentSettings(setting: ReadSetting) {
  const key = setting('PAYMENT_KEY')
  const webhookSecret = setting('STORE_WEBHOOK_SECRET')
  if (!key || !webhookSecret || !setting('OPERATOR_FILE')) return null
  return { key, webhookSecret, address: setting('PAYMENT_API_URL') ?? 'https://api.stripe.com' }
}

export const takesOrders = (setting: ReadSetting): boolean => readPaymentSettings(setting) !== null
