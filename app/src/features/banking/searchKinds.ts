/*
 * Makes bank lines searchable by name, purpose, IBAN, amount and the numbers of the documents
 * linked to them. entriesOf joins each line with its numbers, matchLine compares the words of a
 * query with that entry, and toResult turns a hit into a link that opens the banking page at this
 * payment.
 */
import { Landmark } from 'lucide-react'
import { amountField, fieldMatcher, searchKind } from '@/core/search'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { formatDate } from '@/shared/utils/dates'
import { linkedNumbers, namingLists } from './linkedNumbers'

interface FoundLine extends BankTransaction {
  documentNumbers?: string | undefined
}

const matchLine = fieldMatcher((line: FoundLine) => [
  { key: 'counterparty', value: line.counterparty, weight: 2 },
  { key: 'purpose', value: line.purposeText, weight: 1.5 },
  { key: 'iban', value: line.counterpartyIban },
  amountField(line.amount, line.currency),
  { key: 'document', value: line.documentNumbers },
])

export const searchKinds = [
  searchKind<BankTransaction, FoundLine>({
    id: 'bankTransaction',
    title: (t) => t('banking.title', 'Banking'),
    icon: Landmark,
    order: 80,
    page: '/accounting/banking',
    records: bankTransactions,
    needs: namingLists,
    // The numbers are not part of the line, so the map that entriesOf reads from is named here as
    // well.
    readsAlso: () => [linkedNumbers()],
    entriesOf: (line) => [{ ...line, documentNumbers: linkedNumbers().get(line.id) }],
    match: matchLine,
    fieldNames: (t) => ({
      counterparty: t('banking.field.name', 'Name'),
      purpose: t('banking.field.purpose', 'Purpose'),
      iban: 'IBAN',
      document: t('banking.field.document', 'Invoice or receipt'),
    }),
    // An empty name counts as missing: the title falls back to the purpose, then to a general
    // word.
    toResult: ({ id, counterparty, purposeText, bookingDate }, { t }) => ({
      id,
      name: counterparty || purposeText || t('banking.line', 'Bank line'),
      to: `/accounting/banking?focus=payment:${encodeURIComponent(id)}`,
      place: formatDate(bookingDate),
      date: bookingDate,
    }),
  }),
]
