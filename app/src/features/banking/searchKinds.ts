import { Landmark } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'

const matchLine = fieldMatcher((line: BankTransaction) => [
  { key: 'counterparty', value: line.counterparty, weight: 2 },
  { key: 'purpose', value: line.purposeText, weight: 1.5 },
  { key: 'iban', value: line.counterpartyIban },
])

export const searchKinds = [
  searchKind<BankTransaction>({
    id: 'bankTransaction',
    title: (t) => t('banking.title', 'Banking'),
    icon: Landmark,
    order: 80,
    page: '/accounting/banking',
    records: bankTransactions,
    entriesOf: (line) => [line],
    match: matchLine,
    fieldNames: (t) => ({
      counterparty: t('banking.field.name', 'Name'),
      purpose: t('banking.field.purpose', 'Purpose'),
      iban: 'IBAN',
    }),
    toResult: ({ id, counterparty, purposeText, bookingDate }, { t }) => ({
      id,
      name: counterparty || purposeText || t('banking.line', 'Bank line'),
      to: `/accounting/banking?focus=payment:${encodeURIComponent(id)}`,
      place: bookingDate,
      date: bookingDate,
    }),
  }),
]
