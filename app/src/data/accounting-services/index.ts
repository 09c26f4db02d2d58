export type { BillingProviderName, DraftType, ExternalContact, ExternalDraft } from './externalDraft'
