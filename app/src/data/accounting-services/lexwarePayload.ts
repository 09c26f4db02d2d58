/*
 * Turns a billing draft into the body that Lexware takes for a quotation or an invoice, and checks
 * such a body before it is sent. LexwareBillingAdapter plugs in both functions, and the base class
 * runs the builder first and then the check, which throws at the first thing missing. The builder
 * fills gaps with defaults and refuses nothing itself.
 */
import { roundMoney } from '@common/money'
import { unitInWords } from '@common/sales/quoteWords'
import type { BillingDraft } from '@/data/records/billingDrafts'
import { priceDecimals } from '@/shared/utils/readAmount'
import {
  type Answer,
  answerOf,
  type DraftType,
  dayIn,
  discountOf,
  given,
  lastDayOf,
  requireFields,
  requireLines,
} from './externalDraft'

/** Noon in Germany is the same day in every zone from which somebody may read it. */
const timeOf = (day: string) => `${day}T12:00:00.000+01:00`

/**
 * A missing end date becomes '', which is never greater than a start date, so it counts as a
 * single day.
 */
function shippingOf({ rentalPeriod }: BillingDraft) {
  const { startDate = '', endDate = '' } = rentalPeriod ?? {}
  if (!startDate) return { shippingType: 'none' }
  // Compares text, which is right for dates written year first: "2024-05-03" > "2024-05-01" gives
  // a period, the same day twice a single service.
  return endDate > startDate
    ? {
        shippingType: 'serviceperiod',
        shippingDate: timeOf(startDate),
        shippingEndDate: timeOf(endDate),
      }
    : { shippingType: 'service', shippingDate: timeOf(startDate) }
}

export function buildLexwarePayload(draft: BillingDraft, draftType: DraftType): Answer {
  // These defaults stand in for undefined only; a null customer would throw at the next line.
  const { customer = {}, lineItems = [], taxRate = 0, subtotal = 0, total = 0, taxAmount = 0 } = draft
  const { name, street, zip, city, country = 'DE' } = customer
  const currency = 'EUR'
  // At a tax rate of 19, a unit price of 100 goes out as net 100 and gross 100 * 1.19 = 119. A
  // missing quantity stays undefined, so JSON leaves it out.
  return {
    voucherDate: timeOf(dayIn(0)),
    expirationDate: timeOf(lastDayOf(draft, 720)),
    address: { name, ...given({ street, zip, city }), countryCode: country },
    lineItems: lineItems.map(({ name, description = '', quantity, unit = 'pcs', unitPrice = 0 }) => ({
      type: 'custom',
      name,
      description,
      quantity: quantity && roundMoney(quantity, priceDecimals),
      unitName: unitInWords(unit, quantity ?? 1, 'de'),
      unitPrice: {
        currency,
        netAmount: roundMoney(unitPrice, priceDecimals),
        grossAmount: roundMoney(unitPrice * (1 + taxRate / 100), priceDecimals),
        taxRatePercentage: taxRate,
      },
    })),
    totalPrice: {
      currency,
      totalNetAmount: roundMoney(subtotal),
      totalGrossAmount: roundMoney(total + taxAmount),
    },
    taxConditions: { taxType: 'net' },
    ...(draftType === 'invoice' && { shippingConditions: shippingOf(draft) }),
    ...given({ introduction: draft.notes }),
    ...discountOf(draft),
  }
}

export function validateLexwarePayload(payload: Answer): void {
  const fields = ['voucherDate', 'expirationDate', 'address', 'lineItems', 'totalPrice', 'taxConditions']
  requireFields(payload, fields)
  // The address object is there even for a draft without a customer, so its name needs a check of
  // its own.
  if (!answerOf(payload.address).name) throw new Error('Missing required field: address.name')
  // The unit price is an object here, so the test looks inside it; a tax rate of 0 passes.
  requireLines(payload.lineItems, (price) => typeof answerOf(price).taxRatePercentage === 'number')
  const { taxType } = answerOf(payload.taxConditions)
  if (taxType !== 'net' && taxType !== 'gross') throw new Error('Invalid taxType: must be "net" or "gross"')
}
