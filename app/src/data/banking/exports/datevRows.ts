import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { germanAmount } from '@/shared/utils/germanAmount'
import { buildCsv } from '@/shared/utils/io/buildCsv'

export function datevTransactionRow(line: BankTransaction, accountLabel = '') {
  const amount = Number.isFinite(line.amount) ? line.amount : 0
  const purpose = (line.purposeText ?? '').split(/\r?\n/)
  return {
    Buchungstag: line.bookingDate,
    Belegnummer: line.id,
    Soll: amount < 0 ? germanAmount(-amount) : '',
    Haben: amount > 0 ? germanAmount(amount) : '',
    Betrag: germanAmount(Math.abs(amount)),
    Waehrung: line.currency,
    Konto: accountLabel,
    Gegenkonto: line.counterparty ?? '',
    Gegenkonto_IBAN: line.counterpartyIban ?? '',
    Buchungstext: line.counterparty ?? '',
    ...Object.fromEntries(purpose.map((text, index) => [`Verwendungszweck${index + 1}`, text])),
  }
}

export const datevLinkRow = (link: BankTransactionLink) => ({
  Transaktion_ID: link.transactionId,
  Link_ID: link.id,
  Entity_Typ: link.entityType,
  Entity_ID: link.entityId,
  Allocated_Amount: germanAmount(link.allocatedAmount),
  Discount_Applied: germanAmount(link.discountApplied ?? 0),
  Discount_Kind: link.discountKind ?? '',
  Link_Type: link.linkType,
  Match_Score: link.matchScore === null || link.matchScore === undefined ? '' : String(link.matchScore),
  Linked_At: link.linkedAt,
})

/** A table of rows that may have columns of their own, in the order in which they appear. */
export function csvOfRows(rows: readonly Readonly<Record<string, unknown>>[]): string {
  const columns = [...new Set(rows.flatMap((row) => Object.keys(row)))]
  return buildCsv(
    columns,
    rows.map((row) => columns.map((column) => row[column] ?? '')),
    { separator: ';' },
  )
}
