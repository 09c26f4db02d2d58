import type { AssetInBooks } from '@/data/billing'
import type { VatStatus } from '@/data/companies'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import type { Invoice, TaxTreatment } from '@/data/records/invoices'

/** All that tax reports read, of one company, and whether it charged VAT. */
export interface TaxBooks extends VatStatus {
  invoices: readonly Invoice[]
  expenses: readonly Expense[]
  expenseCategories: readonly ExpenseCategory[]
  bankTransactions?: readonly BankTransaction[]
  bankTransactionLinks?: readonly BankTransactionLink[]
  cashBookEntries?: readonly CashBookEntry[]
  /** What `assetsInBooks` gives. */
  assets?: readonly AssetInBooks[]
  /** When VAT on sales is owed: with the invoice, or once it is paid. */
  taxation?: 'soll' | 'ist'
}

/** Money that counts for a tax on a certain day, at one VAT rate. */
export interface TaxEvent {
  /** "YYYY-MM-DD" */
  day: string
  source: { kind: 'invoice' | 'expense' | 'cash' | 'disposal'; id: string }
  /** What reports and exports name: invoice or receipt number. */
  reference: string
  type: 'income' | 'cost'
  /** The net amount in euros. Below 0 where it takes something back; costs are above 0 like income. */
  net: number
  vat: number
  /** The VAT rate in percent. */
  rate: number
  /** The VAT treatment of income. */
  treatment?: TaxTreatment
  /** What was sold, for income with "reverse_charge". */
  supply?: 'goods' | 'services' | null
  /** The category of a cost, or of cash income. */
  category?: ExpenseCategory | undefined
  /** Where the return declares a cost, such as "66" or, for § 13b, "46+67". Null for nowhere. */
  ustvaKey?: string | null
  /** The VAT that the buyer owes on costs under § 13b, and deducts unless it is a small business. */
  owedVat?: number
  /** The day on which a bill was due, where somebody has noted it. */
  due?: string
  /** An investment's net price counts by depreciation alone, its VAT at once. */
  isInvestment?: boolean
  /** Depreciation, which nobody pays. */
  isDepreciation?: boolean
  /** Fees and interest for late payment, beyond what the invoice says. */
  isFee?: boolean
  /** A cancelled invoice, or what cancels it. Together they are nothing. */
  isCancelled?: boolean
}

export const isWithin =
  ({ from, to }: { from: string; to: string }) =>
  ({ day }: Pick<TaxEvent, 'day'>): boolean =>
    day >= from && day <= to
