import { config } from '@/shared/services/config'
import type { BillingProviderName } from '../externalDraft'
import type { BillingProviderAdapter } from './BillingProviderAdapter'
import { LexwareBillingAdapter } from './LexwareBillingAdapter'
import { SevdeskBillingAdapter } from './SevdeskBillingAdapter'

export const billingProviders: Readonly<Record<BillingProviderName, BillingProviderAdapter>> = {
  lexware: new LexwareBillingAdapter({ baseUrl: config.lexwareUrl }),
  sevdesk: new SevdeskBillingAdapter({ baseUrl: config.sevdeskUrl }),
}

/** Where people open a draft; empty where only its address for programs is known, which asks for the key. */
export function pageOfDraft(provider: string, deeplink = ''): string {
  const adapter = Object.values(billingProviders).find(({ name }) => name === provider)
  return adapter && deeplink.startsWith(`${adapter.baseUrl}/`) ? '' : deeplink
}
