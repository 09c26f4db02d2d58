/*
 * Holds the words for the particulars of sales papers, looked up through the translation function
 * with an English text beside each key. The names of an invoice are the base, and other kinds
 * replace those that would be wrong for them.
 */
import type { Translate } from '@/i18n'
import type { SalesKind } from './composerPayload'

/** What the particulars of an invoice are called. */
export const buildInvoicePdfLabels = (t: Translate) => ({
  docKindLabel: t('invoice.pdf.invoice', 'Invoice'),
  docNumberLabel: t('invoice.pdf.invoiceNo', 'Invoice no.'),
  docDateLabel: t('invoice.pdf.invoiceDate', 'Invoice date'),
  dueLabel: t('invoice.pdf.dueDate', 'Due date'),
  periodLabel: t('invoice.pdf.period', 'Period'),
  yourContactLabel: t('invoice.pdf.yourContact', 'Your contact'),
  vatIdLabel: t('invoice.pdf.vatId', 'VAT ID'),
  customerNumberLabel: t('invoice.pdf.customerNumber', 'Customer no.'),
  customerReferenceLabel: t('invoice.pdf.customerReference', 'Your reference'),
  itemsSectionLabel: t('invoice.pdf.itemsSection', 'Items'),
  paymentTermsSectionLabel: t('invoice.pdf.paymentTermsSection', 'Payment terms'),
})

/**
 * Derived from the function, so a new label there is part of the type at once.
 */
export type SalesLabels = ReturnType<typeof buildInvoicePdfLabels>

/** The labels of any paper: only an invoice has an invoice number. */
export function salesLabels(kind: SalesKind, t: Translate): SalesLabels {
  const labels = buildInvoicePdfLabels(t)
  if (kind === 'invoice') return labels
  const isOffer = kind === 'quote' || kind === 'orderConfirmation'
  // Later entries replace earlier ones: a quote gets "Number", "Date" and "Valid until", while a
  // kind that is no offer keeps "Due date".
  return {
    ...labels,
    docNumberLabel: t('invoice.pdf.number', 'Number'),
    docDateLabel: t('invoice.pdf.date', 'Date'),
    ...(isOffer && { dueLabel: t('invoice.pdf.validUntil', 'Valid until') }),
  }
}
