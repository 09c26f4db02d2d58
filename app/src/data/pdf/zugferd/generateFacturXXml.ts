import { element, writeXml } from '@/shared/utils/writeXml'
import type { InvoiceDocument } from '../invoice/invoiceDocument'
import { dateTime } from './formats'
import { lineItem } from './lineItem'
import { buyerParty, postalAddress, sellerParty } from './parties'
import { pickZugferdProfile, ZUGFERD_PROFILE_BASIC } from './profiles'
import { settlement } from './settlement'
import { freeCategoryOf } from './taxes'

const unCefact = 'urn:un:unece:uncefact:data:standard'
const namespaces = {
  'xmlns:rsm': `${unCefact}:CrossIndustryInvoice:100`,
  'xmlns:ram': `${unCefact}:ReusableAggregateBusinessInformationEntity:100`,
  'xmlns:qdt': `${unCefact}:QualifiedDataType:100`,
  'xmlns:udt': `${unCefact}:UnqualifiedDataType:100`,
}

/** Where goods went, which an exempt delivery has to say, and the day of the service. */
function delivery({ invoice, contents }: InvoiceDocument) {
  const { leistungsdatumStart: start, leistungsdatumEnd: end, invoiceDate, customerSnapshot } = invoice
  const isExempt = freeCategoryOf(invoice, contents.seller?.countryCode) === 'K'
  const day = !end || end === start || isExempt ? (end ?? start) : null
  return {
    name: 'ram:ApplicableHeaderTradeDelivery',
    attributes: {},
    // An unknown day leaves the element empty: the schema asks for it.
    content: [
      isExempt ? element('ram:ShipToTradeParty', [postalAddress(customerSnapshot ?? {})]) : null,
      element('ram:ActualDeliverySupplyChainEvent', [
        dateTime('ram:OccurrenceDateTime', day ?? (isExempt ? invoiceDate : null)),
      ]),
    ],
  }
}

/**
 * An invoice for the customer's software. The same invoice gives the same text each time. Its type says that a reversal
 * takes money back, so all amounts of one are turned round.
 */
export function generateFacturXXml(source: InvoiceDocument): string {
  const { invoice, contents } = source
  const isReversal = !!(invoice.isStorno || invoice.isCreditNote || invoice.creditsInvoiceId)
  const sign = isReversal ? -1 : 1
  const profile = pickZugferdProfile(invoice.taxTreatment)
  const isBasic = profile === ZUGFERD_PROFILE_BASIC
  const root = element(
    'rsm:CrossIndustryInvoice',
    [
      element('rsm:ExchangedDocumentContext', [
        element('ram:GuidelineSpecifiedDocumentContextParameter', [element('ram:ID', profile)]),
      ]),
      element('rsm:ExchangedDocument', [
        element('ram:ID', invoice.invoiceNumber),
        element('ram:TypeCode', isReversal ? '381' : '380'),
        dateTime('ram:IssueDateTime', invoice.invoiceDate),
      ]),
      element('rsm:SupplyChainTradeTransaction', [
        ...(invoice.lineItems ?? []).map((line, index) => lineItem(source, line, index + 1, sign)),
        element('ram:ApplicableHeaderTradeAgreement', [
          element('ram:BuyerReference', invoice.customerReference),
          sellerParty(contents.seller ?? {}, isBasic),
          buyerParty(invoice.customerSnapshot ?? {}),
        ]),
        delivery(source),
        settlement(source, sign, isBasic),
      ]),
    ],
    namespaces,
  )
  return root ? writeXml(root) : ''
}
