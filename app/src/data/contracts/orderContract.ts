import { applySelections, computeQuoteTotals, type Selections, toInvoiceLine } from '@common/sales/quotes'
import { lineNet } from '@common/sales/totals'
import type { ContractFormData, ContractParty } from '@/data/records/contracts'
import type { Quote } from '@/data/records/customerQuotes'
import { emptyParty } from './emptyParty'

interface OrderSource {
  quote: Quote
  selections: Selections
  seller: Partial<ContractParty>
  projectName: string
  /** What a unit is called on the paper. */
  unitOf: (unit: string, quantity: number) => string
  taxNote: string | null
}

/** A contract with a customer as it begins: what they accepted, line by line. */
export function buildOrderContract({
  quote,
  selections,
  seller,
  projectName,
  unitOf,
  taxNote,
}: OrderSource): ContractFormData {
  const {
    customerSnapshot: customer = {},
    contractType,
    leistungsdatumStart: start,
    leistungsdatumEnd: end,
  } = quote
  const chosen = applySelections(quote.lineItems ?? [], selections)
  const { subtotal, taxAmount, total } = computeQuoteTotals(quote, { lineItems: chosen })
  const { name = '', contact = '', street = '', postalCode: zip = '', city = '', email = '' } = customer
  return {
    producer: { ...emptyParty, ...seller },
    contractor: {
      ...emptyParty,
      name: contact || name,
      company: contact ? name : '',
      street,
      zip,
      city,
      email,
      country: customer.countryCode ?? '',
      taxId: customer.ustIdNr ?? '',
    },
    subject: { projectName, position: '', isFreelancer: true, productionType: '' },
    duration: { startDate: start ?? end ?? '', endDate: end ?? start ?? '', daySchedule: [] },
    compensation: {},
    order: {
      template: contractType === 'werkvertrag' ? 'werkvertrag' : 'rental_agreement',
      quoteId: quote.id,
      quoteNumber: quote.quoteNumber ?? '',
      currency: quote.currency || 'EUR',
      lines: chosen.map((line, index) => {
        const { id, description, quantity, unit, ...priced } = toInvoiceLine(line, index)
        return {
          id,
          description,
          quantity,
          unit: unitOf(unit, quantity),
          total: lineNet({ ...priced, quantity }),
        }
      }),
      subtotal,
      taxAmount,
      total,
      ...(taxNote && { taxNote }),
      ...(seller.country && { lawOf: seller.country }),
      ...(quote.agbAttachmentId && { terms: quote.agbAttachmentId }),
    },
  }
}
