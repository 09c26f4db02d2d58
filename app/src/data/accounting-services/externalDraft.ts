import type { BillingDraft } from '@/data/records/billingDrafts'

export type BillingProviderName = 'lexware' | 'sevdesk'
export type DraftType = 'quotation' | 'invoice'
export type ExternalStatus = 'draft' | 'sent' | 'paid'

/** A draft as it lives in another program. */
export interface ExternalDraft {
  id: string
  provider: BillingProviderName
  draftType: DraftType
  projectId: string | null
  externalId: string
  externalNumber: string
  status: ExternalStatus
  /** Where people open the draft. */
  deeplink: string
  meta: Readonly<Record<string, unknown>>
  createdAt: string
  updatedAt: string
}

export interface ExternalContact {
  id: string
  name: string
  email?: string
  phone?: string
  address?: unknown
  resourceUri: string
}

/** JSON of another program: nothing of it is certain. */
export type Answer = Readonly<Record<string, unknown>>

export const answerOf = (value: unknown): Answer =>
  value && typeof value === 'object' && !Array.isArray(value) ? (value as Answer) : {}
export const listOf = (value: unknown): Answer[] => (Array.isArray(value) ? value.map(answerOf) : [])
/** The first that says anything, as text. */
export const textOf = (...values: unknown[]): string => {
  const found = values.find((value) => (typeof value === 'string' && value) || typeof value === 'number')
  return found === undefined ? '' : String(found)
}

/** A day in UTC, so many hours from now. */
export const dayIn = (hours: number): string =>
  new Date(Date.now() + hours * 3_600_000).toISOString().slice(0, 10)

/** Until when a draft holds: to the end of its period, or so many hours from now where that is over. */
export function lastDayOf({ rentalPeriod }: BillingDraft, hours: number): string {
  const end = rentalPeriod?.endDate || ''
  return end < dayIn(0) ? dayIn(hours) : end
}

export const given = <T extends object>(fields: T): Partial<T> =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as Partial<T>

export const discountOf = ({ discountAmount = 0, discountPercent = 0 }: BillingDraft) =>
  discountAmount > 0 ? { discount: { type: 'percentage', percentage: discountPercent } } : {}

export const requireFields = (payload: Answer, fields: readonly string[]): void => {
  for (const field of fields) {
    if (!payload[field]) throw new Error(`Missing required field: ${field}`)
  }
}

export const requireLines = (lines: unknown, isPrice: (price: unknown) => boolean): void => {
  const all = listOf(lines)
  if (!all.length) throw new Error('At least one line item is required')
  if (
    all.some(({ name, quantity, unitPrice }) => !name || typeof quantity !== 'number' || !isPrice(unitPrice))
  )
    throw new Error('Invalid line item: must have name, quantity, and unitPrice')
}
