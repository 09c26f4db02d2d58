import { buildExpense } from '@/data/billing'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Expense } from '@/data/records/expenses'
import { isRecord } from '@/shared/utils/plain'

const strong =
  /kontof(ü|ue)hrung|kontogeb(ü|ue)hr|bankgeb(ü|ue)hr|kontoentgelt|entgeltabrechnung|rechnungsabschluss|abschluss per|sollzins|account (maintenance )?fee|bank fee|monthly fee/i
const soft = /geb(ü|ue)hr|entgelt|provision|\bfees?\b|\bcharges?\b|auslandseinsatz/i

type Fee = Pick<BankTransaction, 'amount'> & Partial<BankTransaction>

/** Whether the bank took this money for itself. A large sum is none, whatever its text says. */
export function isBankFee(line: unknown, { maxAbsAmount = 100, softMaxAbs = 25 } = {}): boolean {
  if (!isRecord(line)) return false
  const amount = Number(line.amount)
  if (!Number.isFinite(amount) || amount >= 0) return false
  const text = `${line.purposeText ?? ''} ${line.counterparty ?? ''}`
  if (strong.test(text)) return -amount <= maxAbsAmount
  return soft.test(text) && -amount <= softMaxAbs
}

const longestDescription = 140

export function bankFeeToExpense(
  line: Fee,
  { currentUid, categoryId }: { currentUid: string; categoryId?: string | undefined },
): Expense {
  const vendor = line.counterparty?.trim()
  const text = line.purposeText?.trim() || vendor || 'Bankgebühr'
  return buildExpense(
    {
      kind: 'manual',
      amountOriginal: Math.abs(line.amount),
      currencyOriginal: line.currency || 'EUR',
      taxRate: 0,
      occurredAt: line.bookingDate || line.valueDate || undefined,
      categoryId,
      description: `Bankgebühr: ${text}`.slice(0, longestDescription),
      ...(vendor && { vendor }),
      autoSource: 'bankFee',
      sourceTransactionId: line.id,
    },
    { currentUid },
  )
}
