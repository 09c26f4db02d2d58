import { roundMoney } from '@common/money'
import { isIssued, resolveIntraCommunityKind } from '@/data/invoices'
import type { Expense } from '@/data/records/expenses'
import type { Invoice, TaxTreatment } from '@/data/records/invoices'
import type { JournalEntry, JournalLeg } from '@/data/records/journalEntries'
import { accounts, inputVatAccountOf, outputVatAccountOf, revenueAccountOf } from '../../chart/accounts'
import { dayOf, type TaxEvent } from '../../events'
import { createJournalEntry } from '../journal/journalEntry'
import type { JournalSource } from '../journal/journalSources'
import { otherSide } from '../journal/stornoEntry'
import { fitLegsToTotal, leg } from './legs'

export interface RuleContext {
  companyId: string
  fiscalYearId?: string | null | undefined
  isKleinunternehmer?: boolean | undefined
  /** Whether the company is a GmbH or UG. */
  hasShares?: boolean | undefined
  nowIso?: string | undefined
  /** The account on which the price of a cost or an asset is booked. */
  accountNumber?: string | undefined
}

interface RatePart {
  rate: number
  basis?: number | undefined
  netAmount?: number | undefined
  preDiscountBasis?: number | undefined
  taxAmount?: number | undefined
  /** Where it differs from that of the invoice. */
  treatment?: TaxTreatment
}

interface Posting {
  type: JournalSource
  refId: string
  date: string
  description: string
  belegfeld1?: string | null | undefined
  legs: readonly JournalLeg[]
}

const post = (
  { companyId, fiscalYearId, nowIso }: RuleContext,
  { type, refId, legs, ...fields }: Posting,
): JournalEntry =>
  createJournalEntry(
    {
      companyId,
      fiscalYearId: fiscalYearId ?? null,
      source: { type, refId },
      ...fields,
      belegfeld1: fields.belegfeld1 || null,
      legs,
    },
    nowIso,
  )

/** An invoice with what each VAT rate takes of it. Without that, all of it is booked at 19 %. */
export type PostedInvoice = Invoice & { perRate?: readonly (RatePart | null | undefined)[] }

/**
 * Revenue counts on the day of the invoice, whenever it is paid. What takes an invoice back, in whole or in part, is
 * booked the other way round.
 */
export function invoicePostingRule(invoice: PostedInvoice, context: RuleContext): JournalEntry | null {
  const { id, invoiceNumber, perRate = [] } = invoice
  const date = dayOf(invoice.invoiceDate)
  const total = roundMoney(invoice.total ?? 0)
  const isPosted = isIssued(invoice) && invoice.status !== 'cancelled'
  if (!id || !isPosted || !total || !date) return null
  const sale = {
    treatment: invoice.taxTreatment,
    supply: resolveIntraCommunityKind(invoice),
    isSmallBusiness: context.isKleinunternehmer,
  }
  const isUntaxed = context.isKleinunternehmer || sale.treatment === 'kleinunternehmer'
  const tax = isUntaxed ? 0 : roundMoney(invoice.taxAmount ?? 0)
  const given = perRate.flatMap((part) => part ?? [])
  const parts =
    isUntaxed || !given.length
      ? [{ rate: 19, net: total - tax, vat: tax }]
      : given.map(({ rate, basis, netAmount, preDiscountBasis, taxAmount = 0, treatment }) => ({
          rate,
          ...(treatment && { treatment }),
          net: basis ?? netAmount ?? preDiscountBasis ?? 0,
          vat: taxAmount,
        }))
  const sign = Math.sign(total)
  const revenue = parts.flatMap(({ vat: _, net, ...part }) =>
    leg(revenueAccountOf({ ...sale, ...part }), 'haben', sign * net),
  )
  const vat = parts.flatMap(({ rate, vat: amount }) => leg(outputVatAccountOf(rate), 'haben', sign * amount))
  const isUsual = ({ side }: JournalLeg) => side === 'haben'
  // A line that takes something back at one rate stands against the others.
  const against = revenue.filter((one) => !isUsual(one))
  const rest = [...vat, ...against].reduce(
    (sum, one) => sum - (isUsual(one) ? one.amount : -one.amount),
    Math.abs(total),
  )
  const legs = [
    ...leg(accounts.receivables, 'soll', Math.abs(total)),
    ...fitLegsToTotal(revenue.filter(isUsual), roundMoney(rest)),
    ...against,
    ...vat,
  ]
  return post(context, {
    type: 'invoice',
    refId: id,
    date,
    belegfeld1: invoiceNumber,
    description: `Rechnung ${invoiceNumber || id}`,
    legs: sign > 0 ? legs : legs.flatMap((one) => leg(one.accountNumber, one.side, -one.amount)),
  })
}

export interface PostedPayment {
  id: string
  /** What was paid. */
  documentId?: string
  amount: number
  skonto?: number
  cashAccount?: 'bank' | 'kasse'
  direction?: 'incoming' | 'outgoing'
  date?: string
  description?: string
  belegfeld1?: string
  /** Whether the payment went back: all of it stands on the other side then. */
  isRefund?: boolean
  /** What a discount takes of each VAT rate, in place of `skonto`: that VAT is owed by nobody any more. */
  discountParts?: readonly Pick<TaxEvent, 'rate' | 'net' | 'vat' | 'owedVat'>[]
  /** The part of the amount that pays fees and interest for late payment. */
  fee?: number
  /** What exchange rates have kept of the claim. */
  lostToRate?: number
}

export function paymentPostingRule(payment: PostedPayment, context: RuleContext): JournalEntry | null {
  const { id, cashAccount, direction, date, description, belegfeld1, fee = 0, lostToRate = 0 } = payment
  const amount = roundMoney(payment.amount)
  const skonto = Math.max(0, roundMoney(payment.skonto ?? 0))
  const parts = payment.discountParts?.length
    ? payment.discountParts
    : [{ rate: 0, net: skonto, vat: 0, owedVat: 0 }]
  const discount = roundMoney(parts.reduce((sum, { net, vat }) => sum + net + vat, 0))
  if (!id || !date || !(amount > 0 || (amount === 0 && discount > 0))) return null
  const money = cashAccount === 'kasse' ? accounts.cash : accounts.bank
  const isOutgoing = direction === 'outgoing'
  const legs = isOutgoing
    ? [
        ...leg(accounts.payables, 'soll', amount + discount + lostToRate),
        ...leg(money, 'haben', amount),
        ...leg(lostToRate > 0 ? accounts.otherIncome : accounts.otherExpenses, 'haben', lostToRate),
        ...parts.flatMap(({ rate, net, vat, owedVat = 0 }) => [
          // Who can't deduct the tax under § 13b saves it with the price.
          ...leg(accounts.discountsReceived, 'haben', net + (context.isKleinunternehmer ? owedVat : 0)),
          ...leg(inputVatAccountOf(rate), 'haben', vat),
          ...leg(accounts.reverseChargeInputVat, 'haben', context.isKleinunternehmer ? 0 : owedVat),
          ...leg(accounts.reverseChargeVat, 'soll', owedVat),
        ]),
      ]
    : [
        ...leg(money, 'soll', amount),
        ...parts.flatMap(({ rate, net, vat }) => [
          ...leg(accounts.discountsGranted, 'soll', net),
          ...leg(outputVatAccountOf(rate), 'soll', vat),
        ]),
        ...leg(lostToRate > 0 ? accounts.otherExpenses : accounts.otherIncome, 'soll', lostToRate),
        ...leg(accounts.otherIncome, 'haben', fee),
        ...leg(accounts.receivables, 'haben', amount + discount + lostToRate - fee),
      ]
  return post(context, {
    type: 'payment',
    refId: id,
    date,
    description: description || (isOutgoing ? 'Zahlungsausgang' : 'Zahlungseingang'),
    belegfeld1,
    legs: payment.isRefund ? legs.map(otherSide) : legs,
  })
}

/** An expense with its VAT as the tax reports read it. Without that, the one rate that its tax implies counts. */
export type PostedExpense = Expense & {
  parts?: readonly Pick<TaxEvent, 'rate' | 'net' | 'vat' | 'owedVat'>[]
}

function impliedRate(net: number, vat: number): number {
  const implied = net ? (vat / net) * 100 : 0
  return [19, 7].find((usual) => Math.abs(usual - implied) < 0.5) ?? Math.round(implied)
}

/** A cost with its day. Depreciation goes against the account of its asset: `assetAccount`. */
export function expensePostingRule(
  expense: PostedExpense,
  context: RuleContext & { assetAccount?: string | undefined },
): JournalEntry | null {
  const { id, status = 'draft', occurredAt, vendor, receiptNumber, description } = expense
  const gross = roundMoney(expense.amountEur ?? 0)
  if (!id || status === 'draft' || !gross || !occurredAt) return null
  const isUntaxed = context.isKleinunternehmer === true
  const tax = isUntaxed ? 0 : roundMoney(expense.taxAmountEur ?? 0)
  const net = roundMoney(gross - tax)
  const parts = expense.parts ?? [{ rate: impliedRate(net, tax), net, vat: tax }]
  const vat = parts.reduce((sum, part) => sum + part.vat, 0)
  if (Math.sign(gross) * roundMoney(gross - vat) < 0) throw new Error('The VAT is more than the price')
  const owed = roundMoney(parts.reduce((sum, { owedVat = 0 }) => sum + owedVat, 0))
  const isDepreciation = expense.autoSource === 'afa'
  const account = context.accountNumber ?? accounts.otherExpenses
  return post(context, {
    type: 'expense',
    refId: id,
    date: occurredAt,
    belegfeld1: receiptNumber,
    description: isDepreciation && description ? description : `Aufwand ${vendor || description || id}`,
    legs: [
      // Who can't deduct the tax under § 13b pays it with the price.
      ...leg(account, 'soll', gross - vat + (isUntaxed ? owed : 0)),
      ...parts.flatMap((part) => leg(inputVatAccountOf(part.rate), 'soll', part.vat)),
      ...leg(accounts.reverseChargeInputVat, 'soll', isUntaxed ? 0 : owed),
      ...leg(
        isDepreciation ? (context.assetAccount ?? accounts.fixedAssets) : accounts.payables,
        'haben',
        gross,
      ),
      ...leg(accounts.reverseChargeVat, 'haben', owed),
    ],
  })
}

export interface PostedAsset {
  id: string
  name?: string | undefined
  /** Net. */
  acquisitionCost?: number | undefined
  acquisitionDate?: string | undefined
  /** The VAT rate in percent. */
  vatRate?: number | undefined
}

export function assetPostingRule(asset: PostedAsset, context: RuleContext): JournalEntry | null {
  const { id, name, acquisitionDate, vatRate = 0 } = asset
  const cost = roundMoney(asset.acquisitionCost ?? 0)
  if (!id || !(cost > 0) || !acquisitionDate) return null
  const rate = context.isKleinunternehmer ? 0 : vatRate
  const vat = roundMoney((cost * rate) / 100)
  return post(context, {
    type: 'asset',
    refId: id,
    date: acquisitionDate,
    description: `Anschaffung ${name || id}`,
    legs: [
      ...leg(context.accountNumber ?? accounts.fixedAssets, 'soll', cost),
      ...leg(inputVatAccountOf(rate), 'soll', vat),
      ...leg(accounts.payables, 'haben', cost + vat),
    ],
  })
}
