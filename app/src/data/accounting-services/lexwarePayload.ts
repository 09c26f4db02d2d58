import type { BillingDraft } from '@/data/records/billingDrafts'
import {
  type Answer,
  answerOf,
  dayIn,
  discountOf,
  given,
  lastDayOf,
  requireFields,
  requireLines,
} from './externalDraft'

export function buildLexwarePayload(draft: BillingDraft): Answer {
  const { customer = {}, lineItems = [], taxRate = 0, subtotal = 0, total = 0, taxAmount = 0 } = draft
  const { name, street, zip, city, country = 'DE' } = customer
  const priced = (netAmount = 0) => ({
    currency: 'EUR',
    netAmount,
    grossAmount: netAmount * (1 + taxRate / 100),
  })
  return {
    voucherDate: dayIn(0),
    expirationDate: lastDayOf(draft, 720),
    address: { name, ...given({ street, zip, city }), country },
    lineItems: lineItems.map(({ name, description = '', quantity, unitPrice, totalPrice }) => ({
      name,
      description,
      quantity,
      taxRate,
      unitPrice: priced(unitPrice),
      totalPrice: priced(totalPrice),
    })),
    totalPrice: { currency: 'EUR', totalNetAmount: subtotal, totalGrossAmount: total + taxAmount },
    taxConditions: { taxType: 'net', taxRate },
    ...given({ introduction: draft.notes }),
    ...discountOf(draft),
  }
}

export function validateLexwarePayload(payload: Answer): void {
  const fields = ['voucherDate', 'expirationDate', 'address', 'lineItems', 'totalPrice', 'taxConditions']
  requireFields(payload, fields)
  if (!answerOf(payload.address).name) throw new Error('Missing required field: address.name')
  requireLines(payload.lineItems, Boolean)
  const { taxType, taxRate } = answerOf(payload.taxConditions)
  if (taxType !== 'net' && taxType !== 'gross') throw new Error('Invalid taxType: must be "net" or "gross"')
  if (typeof taxRate !== 'number') throw new Error('Invalid taxRate: must be a number')
}
