import { roundMoney } from '@common/money'
import type { Invoice } from '@/data/records/invoices'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { applyMarkPaid, type ManualPayment, withHistory } from './lifecycle'
import { openAmountOf } from './openAmount'

interface Payment extends ManualPayment {
  /** All that is open where it is missing. */
  amount?: number | undefined
}

/** Less than what is open leaves the rest to be paid. Each part keeps its day: by that it is taxed. */
export function applyPayment(
  invoice: Invoice,
  { amount, ...payment }: Payment,
  invoices: readonly Invoice[] = [],
): Invoice {
  if (amount === undefined || amount >= openAmountOf(invoice, invoices))
    return applyMarkPaid(invoice, payment, invoices)
  const at = nowIso()
  const { paidAt, paymentMethod, registerId, reference } = payment
  const part = {
    ...{ id: generateId(), amount, paidAt, paymentMethod },
    ...(paymentMethod === 'cash' && registerId && { registerId }),
    ...(reference && { note: reference }),
  }
  const paid: Invoice = {
    ...invoice,
    status: 'partially_paid',
    paidAmount: roundMoney((invoice.paidAmount ?? 0) + amount),
    manualPayments: [...(invoice.manualPayments ?? []), part],
    updatedAt: at,
  }
  const entry = { status: 'partially_paid' as const, at, byUid: invoice.ownerUid, channel: 'manual' }
  return withHistory(paid, { ...entry, paymentMethod })
}
