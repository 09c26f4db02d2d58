import { roundMoney } from '@common/money'
import type { InvoiceStatus } from '@/data/records/invoices'
import type { Cells, Row } from './cells'

export type ImportedStatus = Extract<InvoiceStatus, 'paid' | 'partially_paid' | 'cancelled' | 'sent'>

const statuses: Readonly<Record<string, ImportedStatus | null>> = {
  bezahlt: 'paid',
  paid: 'paid',
  1000: 'paid',
  teilbezahlt: 'partially_paid',
  'partially paid': 'partially_paid',
  750: 'partially_paid',
  storniert: 'cancelled',
  cancelled: 'cancelled',
  canceled: 'cancelled',
  offen: 'sent',
  open: 'sent',
  fallig: 'sent',
  fällig: 'sent',
  gemahnt: 'sent',
  due: 'sent',
  reminded: 'sent',
  200: 'sent',
  '100_open': 'sent',
  entwurf: null,
  draft: null,
  100: null,
  '': null,
}

/** Null is a draft: nobody has ever got it. */
export function mapSevdeskStatus(text: string): ImportedStatus | null {
  const key = text.trim().toLowerCase()
  return Object.hasOwn(statuses, key) ? (statuses[key] ?? null) : 'sent'
}

interface Signals {
  statusCell?: string
  gross: number | null
  openAmount: number | null
  paidDate: string | null
  /** Whether another row of the same export takes the invoice back. */
  isCancelledByStorno?: boolean
}

export type StatusReason =
  | 'status-column'
  | 'negative-total'
  | 'voided-by-storno'
  | 'paid-date'
  | 'settled-without-paid-date'
  | 'partial-open-amount'
  | 'fully-open'
  | 'no-signal'

/** Most exports have no column for the status: it follows from what they do say. */
export function inferImportedInvoiceStatus({
  statusCell = '',
  gross,
  openAmount,
  paidDate,
  isCancelledByStorno = false,
}: Signals): { status: ImportedStatus | null; reason: StatusReason } {
  if (statusCell.trim()) return { status: mapSevdeskStatus(statusCell), reason: 'status-column' }
  if (gross !== null && gross < 0) return { status: 'cancelled', reason: 'negative-total' }
  if (isCancelledByStorno) return { status: 'cancelled', reason: 'voided-by-storno' }
  if (paidDate) return { status: 'paid', reason: 'paid-date' }
  if (gross === null || openAmount === null) return { status: 'sent', reason: 'no-signal' }
  if (openAmount <= 0.005) return { status: 'paid', reason: 'settled-without-paid-date' }
  return openAmount < Math.abs(gross) - 0.005
    ? { status: 'partially_paid', reason: 'partial-open-amount' }
    : { status: 'sent', reason: 'fully-open' }
}

export interface Totals {
  net: number
  tax: number
  gross: number
  /** The file says something else: gross and tax stand. */
  differs: boolean
}

/** The third amount follows from two. Null without any. */
export function completeTotals(
  net: number | null,
  tax: number | null,
  gross: number | null,
  rate: number | null = null,
): Totals | null {
  const whole = gross ?? (net === null ? null : roundMoney(net + (tax ?? (net * (rate ?? 0)) / 100)))
  if (whole === null) return null
  const implied = net === null ? roundMoney(whole - whole / (1 + (rate ?? 0) / 100)) : roundMoney(whole - net)
  const part = tax ?? implied
  const rest = roundMoney(whole - part)
  return { net: rest, tax: part, gross: whole, differs: net !== null && net !== rest }
}

const usualRates = [19, 7, 16, 5, 0]

/** The VAT rate that the totals imply, in percent; a mix of rates gives one between them. */
export function impliedRate({ net, tax }: Pick<Totals, 'net' | 'tax'>): number {
  if (!net) return 0
  const usual = usualRates.find((rate) => Math.abs((net * rate) / 100 - tax) < 0.05)
  return usual ?? roundMoney((tax / net) * 100, 4)
}

/** What a row of the export comes to, from the amounts that it has. */
export const totalsOfRow = (row: Row, { amount, rate }: Cells): Totals | null =>
  completeTotals(amount(row, 'net'), amount(row, 'tax'), amount(row, 'gross'), rate(row, 'taxRate'))
