/*
 * Turns an invoice record and the contents frozen with it into the payload from which the sales
 * paper is composed. Sums come from the shared totals functions, wording from the letter texts and
 * the exemption note, and the rest is copied with fallbacks for absent values. Nothing is written
 * back to the source.
 */
import { exemptionNote } from '@common/sales/exemptionNote'
import { computeTotals, lineNet } from '@common/sales/totals'
import type { InvoiceLineItem } from '@/data/records/invoices'
import type { Paper } from '../pdfDocument'
import type { ComposerLine, ComposerPayload } from '../sales'
import { customerOfPaper } from '../sales/mapCustomerForComposer'
import type { InvoiceDocument } from './invoiceDocument'
import { buildInvoiceLetterTexts, correctedText, titleOf } from './letterTexts'

/**
 * Absent numbers become 0 and an absent description an empty text, while the net amount is worked
 * out from the untouched line.
 */
const paperLine = (line: InvoiceLineItem): ComposerLine => ({
  description: line.description ?? '',
  quantity: line.quantity ?? 0,
  unitPrice: line.unitPrice ?? 0,
  unit: line.unit,
  taxRate: line.taxRate,
  lineNet: lineNet(line),
  lineDiscount: line.lineDiscountType
    ? { type: line.lineDiscountType, value: line.lineDiscountValue ?? 0 }
    : null,
})

/** Everything that an invoice says on paper. All sums are those of the record. */
export function invoicePayloadToComposerPayload(
  source: InvoiceDocument,
  { t, locale }: Pick<Paper, 't' | 'locale'>,
): ComposerPayload {
  const { invoice, contents, logo } = source
  const { customerSnapshot, taxTreatment = 'standard', intraCommunityKind, lineItems = [] } = invoice
  // Takes the whole invoice, deductions included, so moving these below the discount changes where
  // they are printed but not this call.
  const { subtotal, taxAmount, total, perRate } = computeTotals(invoice)
  const { texts = {}, linked_project_name: project } = contents
  const discount = invoice.globalDiscount
  // Both flags are needed. Of three lines with one deduction, two stay in `lineItems` and one goes
  // to `deductions`; without `deductsBelow` all three stay and the payload has no `deductions`
  // key.
  const isBelow = ({ isDeduction }: InvoiceLineItem) => !!isDeduction && !!contents.deductsBelow
  const deductions = lineItems.filter(isBelow)
  const customer = customerOfPaper(contents, customerSnapshot, contents.seller)
  // `paidOn` clears both the due date and the early payment terms, so the two must stay tied to
  // it. The payment code is shown unless `showGiroCode` is exactly false, and the exemption note
  // is German for every locale but "en".
  return {
    kind: 'invoice',
    hasFormerHead: !contents.hasSharedHead,
    currency: invoice.currency ?? 'EUR',
    profile: contents.seller ?? {},
    customerSnapshot: customer,
    project: project ? { name: project } : null,
    invoice: {
      docKind: titleOf(invoice, t),
      subtitle: correctedText(source, t, locale),
      invoiceNumber: invoice.invoiceNumber ?? '',
      issuedAt: invoice.invoiceDate,
      dueAt: contents.paidOn ? null : invoice.dueDate,
      customerReference: invoice.customerReference,
      serviceStart: invoice.leistungsdatumStart,
      serviceEnd: invoice.leistungsdatumEnd,
    },
    lineItems: lineItems.filter((line) => !isBelow(line)).map(paperLine),
    ...(deductions.length && {
      deductions: deductions.map((line) => ({ label: line.description ?? '', amount: lineNet(line) })),
    }),
    subtotal,
    taxAmount,
    total,
    perRate: perRate.map(({ rate, basis, taxAmount: tax }) => ({ rate, net: basis, tax })),
    discountPercent: discount?.type === 'percent' ? discount.value : undefined,
    vatExemptionNote: exemptionNote(
      {
        taxTreatment,
        intraCommunityKind,
        buyerCountry: customerSnapshot?.countryCode,
        lawOf: contents.lawOf,
      },
      locale === 'en' ? 'en' : 'de',
    ),
    skonto: contents.paidOn ? null : (invoice.skonto ?? null),
    paidOn: contents.paidOn,
    showGiroCode: contents.showGiroCode !== false,
    letter: buildInvoiceLetterTexts(source, t),
    dueText: texts.dueDateSentence,
    paymentText: texts.paymentTerms,
    footerText: texts.footer,
    branding: { accentColor: contents.accentColor ?? null, logo },
  }
}
