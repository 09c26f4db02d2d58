import type { InvoicePayload } from '@/data/records/invoicePapers'
import { isRecord } from '@/shared/utils/plain'

type SupplyKind = 'goods' | 'services'

export const normalizeIntraCommunityKind = (value: unknown): SupplyKind | null =>
  value === 'goods' || value === 'services' ? value : null

/** What a reverse-charge invoice is about: the VAT return counts goods and services apart. */
export function resolveIntraCommunityKind(invoice: unknown): SupplyKind | null {
  if (!isRecord(invoice) || invoice.taxTreatment !== 'reverse_charge') return null
  const payload = isRecord(invoice.sourcePayload) ? invoice.sourcePayload : {}
  const told = [invoice.intraCommunityKind, payload.intra_community_kind, payload.intraCommunityKind]
  return told.map(normalizeIntraCommunityKind).find(Boolean) ?? 'services'
}

/** The payload as it is stored: it says goods or services only where that means something. */
export function normalizePayloadIntraCommunityKind(payload: unknown, taxTreatment: unknown): InvoicePayload {
  const given: InvoicePayload = isRecord(payload) ? payload : {}
  const kind = normalizeIntraCommunityKind(given.intra_community_kind ?? given.intraCommunityKind)
  if (taxTreatment === 'reverse_charge' && kind) return { ...given, intra_community_kind: kind }
  if (!('intra_community_kind' in given) && !('intraCommunityKind' in given)) return given
  const { intra_community_kind: _, intraCommunityKind: __, ...rest } = given
  return rest
}
