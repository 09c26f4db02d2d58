import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { journalEntries } from '@/data/records/journalEntries'

/** The long lists that pages about the books need. */
export const bookLists = [
  journalEntries,
  invoices,
  expenses,
  bankTransactions,
  bankTransactionLinks,
  cashBookEntries,
]
