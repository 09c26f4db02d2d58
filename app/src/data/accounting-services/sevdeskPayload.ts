import type { BillingDraft } from '@/data/records/billingDrafts'
import {
  type Answer,
  answerOf,
  type DraftType,
  dayIn,
  discountOf,
  lastDayOf,
  requireFields,
  requireLines,
} from './externalDraft'

const object = (id: number | string, objectName: string) => ({ id, objectName })

function addressOf({
  name,
  street,
  zip = '',
  city = '',
  country = 'DE',
}: NonNullable<BillingDraft['customer']>) {
  return [name, street, `${zip} ${city}`.trim(), country].filter(Boolean).join('\n')
}

export function buildSevdeskPayload(draft: BillingDraft, draftType: DraftType): Answer {
  const { customer = {}, lineItems = [], taxRate = 0, rentalPeriod } = draft
  const { days = 1, startDate } = rentalPeriod ?? {}
  const isQuotation = draftType === 'quotation'
  const period = days > 1 ? ` (${days} days${isQuotation ? '' : ' rental'})` : ''
  const positions = lineItems.map(({ name, description = '', quantity, unitPrice }, index) => ({
    positionNumber: index + 1,
    name,
    quantity,
    unitPrice,
    taxRate,
    text: `${description}${period}`.trim(),
  }))
  const common = {
    contact: object(customer.id ?? '', 'Contact'),
    deliveryDate: startDate || dayIn(0),
    header: draft.projectName,
    headText: draft.notes ?? '',
    footText: '',
    address: addressOf(customer),
    status: 100,
    ...discountOf(draft),
  }
  return isQuotation
    ? { ...common, orderType: object(1, 'OrderType'), orderDate: dayIn(0), positions }
    : { ...common, invoiceDate: dayIn(0), payDate: lastDayOf(draft, 336), invoicePositions: positions }
}

export function validateSevdeskPayload(payload: Answer, draftType: DraftType): void {
  const isQuotation = draftType === 'quotation'
  requireFields(payload, [...(isQuotation ? ['orderType'] : []), 'contact', 'address', 'status'])
  if (!answerOf(payload.contact).id) throw new Error('Missing required field: contact.id')
  requireLines(
    isQuotation ? payload.positions : payload.invoicePositions,
    (price) => typeof price === 'number',
  )
}
