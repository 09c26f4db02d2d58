/*
 * Gives refusals one error type, whose code tells callers the reason without reading the message,
 * and whose field names the input at fault where there is one. The two checks return nothing for
 * good input and throw otherwise, so they stand before anything is built.
 */
import { dayNumber } from '@common/wallTime'

export type CashBookFault =
  | 'cashEntry.amount'
  | 'cashEntry.date'
  | 'cashEntry.closed'
  | 'cashEntry.locked'
  | 'cashEntry.negativeBalance'
  | 'cashEntry.register'
  | 'cashEntry.reverseMissing'
  | 'cashEntry.reverseOfReversal'
  | 'cashEntry.reversedTwice'
  | 'cashCount.uid'
  | 'cashCount.register'
  | 'cashCount.computed'
  | 'cashCount.date'

/** Why the books refuse something. It is thrown before anything has changed. */
export class CashBookError extends Error {
  override name = 'CashBookError'
  readonly code: CashBookFault
  readonly field: string | undefined
  constructor(message: string, code: CashBookFault, field?: string) {
    super(message)
    this.code = code
    this.field = field
  }
}

/**
 * NaN, infinity, zero and amounts written as text such as "12" are refused, too.
 */
export function expectAmount(amount: unknown): void {
  if (typeof amount !== 'number' || !Number.isFinite(amount) || amount <= 0)
    throw new CashBookError('Amount must be above 0.', 'cashEntry.amount', 'amountGross')
}

export function expectDay(
  day: unknown,
  label: string,
  code: 'cashEntry.date' | 'cashCount.date',
  field: string,
): void {
  // Relies on dayNumber answering NaN for what is no day.
  if (Number.isNaN(dayNumber(day))) throw new CashBookError(`${label} must be a valid date.`, code, field)
}
