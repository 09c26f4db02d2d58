import { roundMoney } from '@common/money'
import { isDay } from '@common/wallTime'
import type { Expense, ExpenseStatus, ManualPayment } from '@/data/records/expenses'
import { generateId } from '@/shared/utils/generateId'
import { paidTotalOf } from './payables'

interface BillContext {
  /** The bill's total in euros. */
  total?: number | undefined
  status?: ExpenseStatus | undefined
  linkedProjectId?: string | null | undefined
  projectOwnerUid?: string | undefined
  userId?: string | undefined
}

/** Where a bill stands once that much of it is paid. Paid in full means to the cent. */
export function statusAfterPayment(
  context: BillContext | null | undefined,
  paidTotal: number,
): 'unchanged' | 'paid' | 'reimbursed' | 'partially_paid' {
  const { total = 0, status, linkedProjectId, projectOwnerUid, userId } = context ?? {}
  if (!(total > 0) || !(paidTotal > 0)) return 'unchanged'
  if (roundMoney(paidTotal) < roundMoney(total)) return 'partially_paid'
  const isForeign = !!linkedProjectId && !!projectOwnerUid && !!userId && projectOwnerUid !== userId
  return isForeign && status === 'approved' ? 'reimbursed' : 'paid'
}

/** A payment that can't be kept; the message is a code. */
export class PaymentError extends Error {
  override name = 'PaymentError'
  constructor(code: 'amountInvalid' | 'dateInvalid' | 'nothingOutstanding') {
    super(code)
  }
}

interface PaymentInput {
  amount: number
  /** What one kept for paying early. */
  discount?: number | undefined
  date: string
  method?: string | undefined
  /** The till, for cash. */
  registerId?: string | undefined
  note?: string | undefined
}

/** Nobody pays more than is owed. */
export function buildManualPayment(
  { amount, discount, date, method, registerId, note }: PaymentInput,
  { outstanding }: { outstanding: number | null | undefined },
): ManualPayment {
  if (!(amount > 0) || !Number.isFinite(amount)) throw new PaymentError('amountInvalid')
  if (!isDay(date)) throw new PaymentError('dateInvalid')
  const paid = roundMoney(Math.min(amount, Math.max(0, outstanding ?? 0)))
  if (paid <= 0) throw new PaymentError('nothingOutstanding')
  return {
    id: generateId(),
    amount: paid,
    ...(discount && { discount }),
    date,
    ...(method && { method }),
    ...(method === 'cash' && registerId && { registerId }),
    ...(note && { note }),
  }
}

const billContextOf = (bill: Expense): BillContext => ({ ...bill, total: bill.amountEur, userId: bill.uid })

export function applyManualPayment(bill: Expense, payment: ManualPayment) {
  const manualPayments = [...(bill.manualPayments ?? []), payment]
  const targetStatus = statusAfterPayment(billContextOf(bill), paidTotalOf({ ...bill, manualPayments }))
  return { manualPayments, targetStatus }
}

const setByPayments: readonly (ExpenseStatus | undefined)[] = ['paid', 'partially_paid', 'reimbursed']

/** Without this payment the bill stands where the others leave it, else where it stood before all of them. */
export function withdrawManualPayment(bill: Expense, paymentId: string) {
  const manualPayments = (bill.manualPayments ?? []).filter(({ id }) => id !== paymentId)
  const status = statusAfterPayment(billContextOf(bill), paidTotalOf({ ...bill, manualPayments }))
  const before = bill.statusEvents?.findLast(
    (event) => !event.deleted && !setByPayments.includes(event.status),
  )
  const targetStatus: ExpenseStatus = status === 'unchanged' ? (before?.status ?? 'draft') : status
  return { manualPayments, targetStatus }
}
