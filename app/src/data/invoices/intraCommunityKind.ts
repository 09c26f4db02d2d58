import type { InvoicePayload } from '@/data/records/invoicePapers'
import { isRecord } from '@/shared/utils/plain'

type SupplyKind = 'goods' | 'services'

export const normalizeIntraCommunityKind = (value: unknown): SupplyKind | null =>
  value === 'goods' || value === 'services' ? value : null

/** Whether goods and services differ: the VAT return counts them apart, and each has its own reason to charge no tax. */
export const isAbroad = (taxTreatment: unknown): boolean =>
  taxTreatment === 'reverse_charge' || taxTreatment === 'outside_eu'

/** What an invoice without tax sells abroad. Outside the EU null means services, as on all older ones. */
export function resolveIntraCommunityKind(invoice: unknown): SupplyKind | null {
  if (!isRecord(invoice) || !isAbroad(invoice.taxTreatment)) return null
  const payload = isRecord(invoice.sourcePayload) ? invoice.sourcePayload : {}
  const told = [invoice.intraCommunityKind, payload.intra_community_kind, payload.intraCommunityKind]
  const usual = invoice.taxTreatment === 'reverse_charge' ? 'services' : null
  return told.map(normalizeIntraCommunityKind).find(Boolean) ?? usual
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
