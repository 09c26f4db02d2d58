import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { computeTotals } from '@common/sales/totals'
import type { Invoice, InvoiceLineItem, TaxTreatment } from '@/data/records/invoices'
import type { Translate } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'
import { dateForCustomer } from '@/shared/utils/paperDates'
import { isNumber } from '@/shared/utils/plain'
import { formatPrice } from '@/shared/utils/readAmount'
import { mapList } from '@/shared/utils/shape'
import { buildInvoiceRecord, type WholeInvoice } from './invoiceRecord'
import type { PaperWords } from './sources/sourceLines'
import { isIssued } from './statuses'

interface DownPayment
  extends Pick<
    Invoice,
    | 'ownerUid'
    | 'companyId'
    | 'currency'
    | 'customerSnapshot'
    | 'paymentTermsPreset'
    | 'linkedProjectId'
    | 'linkedSourceNameSnapshot'
  > {
  /** The order that the down payment belongs to; a new one begins an order. */
  chainId?: string
  /** Which down payment of the order this is, from 1. */
  abschlagIndex?: number
  taxRate?: number
  netAmount?: number | string
  taxTreatment?: TaxTreatment
  invoiceDate?: string
  description?: string
}

/** An invoice for work that is still to be done. */
export function buildAbschlagInvoice({
  chainId = generateId(),
  abschlagIndex,
  taxRate,
  netAmount,
  taxTreatment = 'standard',
  invoiceDate,
  currency = 'EUR',
  description,
  ...given
}: DownPayment): WholeInvoice {
  const index = Number.isInteger(abschlagIndex) && Number(abschlagIndex) > 0 ? abschlagIndex : 1
  const unitPrice = Number(netAmount) || 0
  const line: InvoiceLineItem = {
    id: generateId(),
    position: 1,
    kind: 'freeform',
    productId: null,
    sourceRef: null,
    manualOverride: true,
    description: description || `${index}. Abschlagszahlung`,
    quantity: 1,
    unit: 'flat',
    unitPrice,
    taxRate: isNumber(taxRate) ? taxRate : 19,
    lineDiscountType: null,
    lineDiscountValue: null,
    lineNet: unitPrice,
  }
  const payload = { tax_treatment: taxTreatment, invoice_date: invoiceDate, currency, items: [line] }
  return {
    ...buildInvoiceRecord({ ...given, currency, status: 'draft', notes: null, invoicePayload: payload }),
    isAbschlag: true,
    chainId,
  }
}

/** The down payments of an order that stand: neither cancelled nor still a draft. */
export const downPaymentsIn = (invoices: readonly Invoice[], chainId: string | undefined): Invoice[] =>
  chainId
    ? invoices.filter(
        (invoice) =>
          invoice.chainId === chainId &&
          invoice.isAbschlag &&
          !invoice.isStorno &&
          !invoice.deleted &&
          isIssued(invoice) &&
          invoice.status !== 'cancelled',
      )
    : []

const creditsOf = ({ id }: Invoice, invoices: readonly Invoice[]) =>
  invoices.filter(
    ({ isCreditNote, creditsInvoiceId, deleted, ...note }) =>
      isCreditNote && creditsInvoiceId === id && !deleted && isIssued(note),
  )

/** What credit notes have left of a down payment, by its tax rates: the customer pays no more, or has the rest back. */
export function leftOfDownPayment(downPayment: Invoice, invoices: readonly Invoice[]) {
  // The discount on a credit note is what the customer had kept of the down payment: it takes back the whole lines.
  const credits = creditsOf(downPayment, invoices).map((note) => ({ ...note, globalDiscount: null }))
  // Lines may have a rate that their invoice doesn't charge: the final one must not give it back.
  const isTaxed = (downPayment.taxTreatment ?? 'standard') === 'standard'
  const byRate = groupBy(
    [downPayment, ...credits].flatMap((one) => computeTotals(one).perRate),
    ({ rate }) => (isTaxed ? rate : 0),
  )
  return [...byRate].flatMap(([rate, parts]) => {
    const net = roundMoney(parts.reduce((sum, { basis }) => sum + basis, 0))
    const vat = roundMoney(parts.reduce((sum, { taxAmount }) => sum + taxAmount, 0))
    return net ? [{ rate, net, vat }] : []
  })
}

/** The down payments that an order has to take off: those that no credit note has taken back whole. */
export const downPaymentsLeftIn = (invoices: readonly Invoice[], chainId: string | undefined): Invoice[] =>
  downPaymentsIn(invoices, chainId).filter(
    (one) => !creditsOf(one, invoices).length || leftOfDownPayment(one, invoices).length > 0,
  )

/** The down payments that an invoice takes off, by their ids. */
export const deductedIn = ({ lineItems = [] }: Pick<Invoice, 'lineItems'>): string[] =>
  lineItems.flatMap(({ sourceRef }) => (sourceRef?.kind === 'invoice' ? sourceRef.id : []))

/** The ids of invoices with VAT that take off what a small business was paid in advance. */
export function closingUntaxedOrders(invoices: readonly Invoice[]): ReadonlySet<string> {
  const isUntaxed = ({ taxTreatment, isAbschlag }: Invoice) =>
    isAbschlag && taxTreatment === 'kleinunternehmer'
  const untaxed = new Set(invoices.filter(isUntaxed).map(({ id }) => id))
  const takesOff = (invoice: Invoice) => deductedIn(invoice).some((id) => untaxed.has(id))
  return new Set(untaxed.size ? invoices.filter(takesOff).map(({ id }) => id) : [])
}

/** Drafts from before the mark get it, so that their discount leaves alone what was paid. */
export const withDeductionsMarked = (lines: InvoiceLineItem[]): InvoiceLineItem[] =>
  mapList(lines, (line) =>
    line.sourceRef?.kind === 'invoice' && !line.isDeduction ? { ...line, isDeduction: true } : line,
  )

/** Whether an invoice closes an order: it bills all of it, less what was paid before. */
export const isClosingInvoice = ({ chainId, isAbschlag, isStorno, isCreditNote }: Invoice): boolean =>
  !!chainId && !isAbschlag && !isStorno && !isCreditNote

/** The order of a project whose down payments no invoice has taken into account so far. */
export function openChainOf(invoices: readonly Invoice[], projectId: string | null | undefined) {
  const live = invoices.filter(({ deleted, status }) => !deleted && status !== 'cancelled')
  const closed = new Set(live.filter(isClosingInvoice).map(({ chainId }) => chainId))
  return live.find(
    ({ isAbschlag, isStorno, chainId, linkedProjectId }) =>
      isAbschlag && !isStorno && projectId && linkedProjectId === projectId && !closed.has(chainId),
  )?.chainId
}

/** What the line of a down payment says, before somebody names the part of the work. */
export const downPaymentName = (t: Translate, index: number): string =>
  t('invoices.paper.downPayment', 'Down payment {index}', { index })

/** What the closing invoice takes off for a paid down payment: at each tax rate, with number, date, net and tax. */
export function deductionLines(
  downPayment: Invoice,
  invoices: readonly Invoice[],
  { t, locale }: PaperWords,
): InvoiceLineItem[] {
  const { id, invoiceNumber: number, invoiceDate, currency = 'EUR' } = downPayment
  return leftOfDownPayment(downPayment, invoices).map(({ rate, net, vat }) => ({
    id: generateId(),
    kind: 'source',
    sourceRef: { kind: 'invoice', id },
    manualOverride: false,
    description: t(
      'invoices.paper.deduction',
      'Less down payment {number} of {date}: {net} {currency} net, {tax} {currency} VAT',
      {
        number,
        date: dateForCustomer(invoiceDate, locale),
        net: formatPrice(net, locale),
        tax: formatPrice(vat, locale),
        currency,
      },
    ),
    quantity: 1,
    unit: 'flat',
    unitPrice: 0 - net,
    taxRate: rate,
    lineNet: 0 - net,
    isDeduction: true,
  }))
}
