/*
 * Builds the copy of a quote that goes to the customer from the seller's record, the seller's
 * details and the legal texts. Lines first learn which work their meals belong to and are then cut
 * down to named fields, in that order, because the link is found through `sourceRef`, which the
 * cut removes. What the law asks for consumers comes from the resolver and is added only if it
 * takes the customer for one.
 */
import type { PublicQuote } from '@common/sales/publicQuote'
import type { OfferedLine } from '@common/sales/quotes'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { PaperSeller } from '@/data/records/invoicePapers'
import { placeLine } from '@/shared/utils/placeLine'
import { resolveConsumerQuoteLegal } from '../legal/resolveConsumerQuoteLegal'
import { resolveQuoteTaxTreatment } from '../legal/resolveQuoteTaxTreatment'
import { linesToChoose } from '../perDiems'

/** What the paper of a quote is made from, and what consumers read besides. */
export interface PublishedQuote {
  quote: Quote
  seller: PaperSeller & { privacyUrl?: string }
  projectName?: string | undefined
  /** The version of the terms that the quote names, in full. */
  agbText?: string | undefined
  agbLinkUrl?: string | undefined
  /**
   * This and the delivery limits reach the copy only inside `consumer`, so a business customer
   * doesn't get them.
   */
  paymentMethods?: string[] | undefined
  deliveryLimits?: string | undefined
}

/** Each field by name: costs and markup stay on the seller's devices, whatever a line gains later. */
function publicLine(line: QuoteLineItem & OfferedLine): OfferedLine {
  // A new field has to be named here and in the object below to reach the customer. The cast at
  // the end can keep the compiler from noticing one that was forgotten.
  const { id, kind, alternativeGroupId, description, unit, quantity, unitPrice, taxRate, lineDiscount } = line
  const { comesWithId } = line
  return {
    id,
    kind,
    alternativeGroupId,
    description,
    unit,
    quantity,
    unitPrice,
    taxRate,
    lineDiscount,
    comesWithId,
  } as OfferedLine
}

/** The copy that the customer reads: what stands on the paper, and the choices. */
export function toPublicQuote(source: PublishedQuote): PublicQuote {
  const { quote, seller, projectName, agbText } = source
  const { companyName: name = '', contactPerson, street, countryCode, email, phone, privacyUrl } = seller
  // Empty parts are dropped before joining, so a seller without a street gets no leading comma.
  const address = [street, placeLine(seller)].filter(Boolean).join(', ')
  // Whatever isn't 'en', a missing language included, becomes German.
  const language = quote.language === 'en' ? 'en' : 'de'
  const legal = resolveConsumerQuoteLegal(quote, { name, address, email: email ?? '', phone, countryCode })
  const customer = quote.customerSnapshot ?? {}
  // An empty hash falls through to the attachment's id. Terms go out only with both a text and one
  // of these, so a text alone is left out.
  const termsHash = quote.agbContentHashAtSent || quote.agbAttachmentId
  return {
    language,
    projectName,
    currency: quote.currency || 'EUR',
    quoteNumber: quote.quoteNumber ?? '',
    issueDate: quote.issueDate,
    leistungsdatumStart: quote.leistungsdatumStart ?? undefined,
    leistungsdatumEnd: quote.leistungsdatumEnd ?? undefined,
    publicNotes: quote.publicNotes,
    customerSnapshot: {
      name: customer.name ?? '',
      contact: customer.contact,
      postalCode: customer.postalCode ?? '',
      customerType: customer.customerType,
    },
    seller: { name, contactPerson, address, email, phone, privacyUrl },
    bindingMode: quote.bindingMode,
    taxTreatment: quote.taxTreatment,
    taxNote: resolveQuoteTaxTreatment(quote, seller.countryCode).exemptionNote ?? undefined,
    showsGross: legal.forceGrossDisplay || quote.displayMode === 'gross',
    globalDiscount: quote.globalDiscount,
    ...(quote.deposit?.value && { deposit: quote.deposit }),
    lineItems: linesToChoose(quote.lineItems).map(publicLine),
    ...(agbText && termsHash && { terms: { text: agbText, hash: termsHash, url: source.agbLinkUrl } }),
    ...(legal.isConsumer && {
      consumer: {
        withdrawalNotice: legal.widerrufsbelehrung ?? undefined,
        withdrawalForm: legal.musterWiderrufsformular ?? undefined,
        priceNote: legal.additionalPriceDeclaration ?? undefined,
        paymentMethods: source.paymentMethods,
        deliveryLimits: source.deliveryLimits,
      },
    }),
    longTermWarning: legal.longTermWarning.text?.[language],
  }
}
