import type { BankTransaction } from '@/data/records/bankTransactions'

/** A booked line as a file tells it. Its currency is '' where the file names none: it is that of the account. */
export type StatementLine = Pick<
  BankTransaction,
  | 'bookingDate'
  | 'valueDate'
  | 'amount'
  | 'currency'
  | 'counterparty'
  | 'counterpartyIban'
  | 'purposeText'
  | 'endToEndId'
  | 'providerTxId'
> & {
  transactionCode?: string | null
  sourceText?: string
  /** The booking date as an older version has read it, if it took the month for the day. */
  olderDate?: string
}
