import type { FintsLine } from '@common/banking/fints'
import { roundMoney } from '@common/money'
import { dayNumber, toDay } from '@common/wallTime'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { isRecord } from '@/shared/utils/plain'
import type { CsvFault } from '../import/readCsv'

/** Banks book late: so many days are fetched again, and what is here already is left out. */
const usualOverlap = 10

/** The day from when on a bank is asked for lines, whichever way the last one came; null for all that it still has. */
export function fintsSyncFromDate(
  lines: readonly Pick<BankTransaction, 'accountId' | 'bookingDate'>[],
  accountId: string,
  overlap = usualOverlap,
): string | null {
  let last = ''
  for (const line of lines) {
    if (line.accountId === accountId && line.bookingDate > last) last = line.bookingDate
  }
  return last ? toDay(dayNumber(last.slice(0, 10)) - overlap) : null
}

/** A line as a bank connection tells it; null without a day or an amount. */
export function reshapeSidecarTransaction(
  row: unknown,
  { userId, accountId }: Pick<BankTransaction, 'userId' | 'accountId'>,
) {
  if (!isRecord(row)) return null
  const first = (...names: string[]) => names.map((name) => row[name]).find((value) => value != null)
  const text = (...names: string[]): string | null => String(first(...names) ?? '') || null
  const bookingDate = first('bookingDate', 'booking_date', 'date')
  const given = first('amount', 'value')
  const amount = given === '' || given == null ? Number.NaN : Number(given)
  if (typeof bookingDate !== 'string' || !bookingDate || !Number.isFinite(amount)) return null
  return {
    userId,
    accountId,
    bookingDate,
    amount: roundMoney(amount),
    source: 'sync' as const,
    valueDate: text('valueDate', 'value_date'),
    currency: (text('currency') ?? 'EUR').toUpperCase(),
    counterparty: text('counterparty', 'counterpartyName', 'name'),
    counterpartyIban: text('counterpartyIban', 'counterparty_iban', 'iban'),
    purposeText: text('purposeText', 'purpose', 'remittanceInfo'),
    endToEndId: text('endToEndId', 'end_to_end_id', 'endToEnd'),
    providerTxId: text('providerTxId', 'id', 'transactionId'),
  }
}

/** What a bank connection has told without a day or an amount, as the faults of a file: it is missing from the books. */
export const faultsOfLines = (rows: readonly FintsLine[]): CsvFault[] =>
  rows.flatMap((row, index) =>
    reshapeSidecarTransaction(row, { userId: '', accountId: '' })
      ? []
      : [
          {
            line: index + 1,
            reason: row.bookingDate ? 'amount' : 'date',
            text: [row.bookingDate, row.name, row.purpose].filter(Boolean).join(' '),
          },
        ],
  )
