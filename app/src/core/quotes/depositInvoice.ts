import { roundMoney } from '@common/money'
import { allocateCentsLargestRemainder } from '@common/sales/allocateCents'
import { applySelections, computeQuoteTotals, depositAmount } from '@common/sales/quotes'
import { downPaymentName } from '@/data/invoices'
import { inPaperLanguage } from '@/data/pdf/paperTexts'
import { dayBeforeWork, selectionsOf, standingInvoice } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { type Invoice, type InvoiceLineItem, invoices } from '@/data/records/invoices'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import type { Translate } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'
import { dateForCustomer } from '@/shared/utils/paperDates'
import { stableId } from '@/shared/utils/stableId'
import { getIssuer } from '../companies'
import { createDownPayment, withDerivedIds } from '../invoices'
import { getLoaded, loadRecords } from '../records'
import { invoiceOfQuote } from './invoiceQuote'
import { orderedAs } from './orderedAs'
import { orderIdOf } from './quoteOrder'
import { readRest } from './readRest'

/**
 * The invoice that asks for the deposit, unless it was cancelled or credited in full. Somebody may have billed further parts in
 * advance, or one of them without a deposit.
 */
export function depositInvoiceOf(quote: Quote, all: readonly Invoice[]): Invoice | undefined {
  const parts = all.filter(
    (invoice) => invoice.isAbschlag && invoice.chainId === orderIdOf(quote) && standingInvoice(invoice, all),
  )
  return parts.find(({ sourceRefs }) => sourceRefs?.some(({ kind }) => kind === 'quote')) ?? parts[0]
}

const totalsOf = (quote: Quote) =>
  computeQuoteTotals(quote, { lineItems: applySelections(quote.lineItems ?? [], selectionsOf(quote)) })

/** What was agreed, net, and never more than is `left` to bill: each tax rate has its share, as in the order. */
function partsOf(quote: Quote, left: Quote) {
  const { total, perRate } = totalsOf(left)
  const deposit = Math.min(total, depositAmount(quote.deposit, totalsOf(quote).total))
  // Lines may have a rate that their paper doesn't charge.
  if ((quote.taxTreatment ?? 'standard') !== 'standard') return deposit > 0 ? [{ rate: 0, net: deposit }] : []
  const shares = allocateCentsLargestRemainder(
    perRate.map(({ net, vat }) => ({ key: '', value: total ? (deposit * (net + vat)) / total : 0 })),
  )
  return perRate.flatMap(({ rate, vat }, index) => {
    const share = shares[index] ?? 0
    return share > 0 ? { rate, net: roundMoney(vat ? share / (1 + rate / 100) : share) } : []
  })
}

const orderText = (t: Translate, { quoteNumber: number, issueDate }: Quote, language: string): string =>
  number && issueDate
    ? t('invoices.paper.ofQuote', 'For quote {number} of {date}', {
        number,
        date: dateForCustomer(issueDate, language),
      })
    : ''

/** Writes the draft that asks for the deposit of an accepted quote, by the agreed day. Two devices write one. */
export async function invoiceDeposit(id: string): Promise<Invoice | null> {
  await Promise.all([customerQuotes, orderConfirmations, invoices].map((kind) => loadRecords(kind)))
  const quote = orderedAs(id)
  if (!quote) return null
  const made = depositInvoiceOf(quote, getLoaded(invoices))
  if (made) return made
  const parts = partsOf(quote, (await readRest(quote)) ?? quote)
  if (!parts.length) return null
  const chainId = orderIdOf(quote)
  const tries = getLoaded(invoices).filter(
    (invoice) => invoice.isAbschlag && invoice.chainId === chainId,
  ).length
  const order = invoiceOfQuote(quote)
  const language = order.customerSnapshot?.customerLanguage ?? getIssuer(order).language
  const description = await inPaperLanguage(language, (t) =>
    // An invoice has to say what it is for, also before the work.
    [downPaymentName(t, 1), orderText(t, quote, language)].filter(Boolean).join('\n'),
  )
  const lineItems = parts.map(
    ({ rate, net }, index): InvoiceLineItem => ({
      id: generateId(),
      position: index + 1,
      kind: 'freeform',
      description,
      quantity: 1,
      unit: 'flat',
      unitPrice: net,
      taxRate: rate,
      lineNet: net,
    }),
  )
  const { dueDate } = quote.deposit ?? {}
  const latest = dayBeforeWork(quote)
  return createDownPayment({
    netAmount: 0,
    abschlagIndex: 1,
    description,
    invoice: { ...order, chainId },
    ...(latest && { latest }),
    more: {
      id: stableId(`${chainId} deposit ${tries}`),
      lineItems: withDerivedIds(lineItems),
      sourceRefs: [{ kind: 'quote', id }],
      ...(dueDate && { paymentTermsPreset: 'custom', dueDate }),
    },
  })
}
