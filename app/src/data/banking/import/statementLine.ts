import type { BankTransaction } from '@/data/records/bankTransactions'

export type OlderFields = Partial<
  Pick<BankTransaction, 'bookingDate' | 'counterparty' | 'counterpartyIban' | 'purposeText'>
>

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
  /** What an older version has read otherwise, such as the month for the day: it has kept the line with these. */
  older?: OlderFields
}
