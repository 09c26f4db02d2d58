import { config } from '@/shared/services/config'
import type { BillingProviderName } from '../externalDraft'
import type { BillingProviderAdapter } from './BillingProviderAdapter'
import { LexwareBillingAdapter } from './LexwareBillingAdapter'
import { SevdeskBillingAdapter } from './SevdeskBillingAdapter'

export const billingProviders: Readonly<Record<BillingProviderName, BillingProviderAdapter>> = {
  lexware: new LexwareBillingAdapter({ baseUrl: config.lexwareUrl }),
  sevdesk: new SevdeskBillingAdapter({ baseUrl: config.sevdeskUrl }),
}
