import { useMemo, useState } from 'react'
import { openDocuments, useBankingSettings } from '@/core/banking'
import { useCompanyScope } from '@/core/companies'
import { useLoaded, useRecords } from '@/core/records'
import { type BestMatch, createMatcher, linksByLine, suggestionFloor } from '@/data/banking'
import { bankAccounts } from '@/data/records/bankAccounts'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { formatDate } from '@/shared/utils/dates'

/** What a document is called beside a payment, and where it opens. */
export interface DocumentName {
  name: string
  detail: string
  to: string
}

/** While thousands of records are written, the page stays as it was: drawing each step would take longer than all of them. */
function useHeld<Value>(value: Value, isHeld: boolean): Value {
  const [kept, setKept] = useState(value)
  if (isHeld) return kept
  if (kept !== value) setKept(value)
  return value
}

/** All that the page reads of the ledger, of the company whose books are open. */
export function useBankBooks(isHeld: boolean) {
  const { scope } = useCompanyScope()
  const allAccounts = useRecords(bankAccounts)
  const accounts = useMemo(() => scope(allAccounts), [scope, allAccounts])
  const allLines = useHeld(useLoaded(bankTransactions), isHeld)
  const lines = useMemo(() => {
    const ids = new Set(accounts.map(({ id }) => id))
    return accounts.length === allAccounts.length
      ? allLines
      : allLines.filter(({ accountId }) => ids.has(accountId))
  }, [accounts, allAccounts, allLines])
  const links = useHeld(useLoaded(bankTransactionLinks), isHeld)
  const allInvoices = useHeld(useLoaded(invoices), isHeld)
  const allExpenses = useHeld(useLoaded(expenses), isHeld)
  const { matchWeights } = useBankingSettings()

  const byLine = useMemo(() => linksByLine(links), [links])
  const matcher = useMemo(() => {
    const known = new WeakMap<BankTransaction, readonly BestMatch[]>()
    let built: ReturnType<typeof createMatcher> | undefined
    return (line: BankTransaction): readonly BestMatch[] => {
      const before = known.get(line)
      if (before) return before
      // Only once a row asks: the page shows before.
      built ??= createMatcher(
        { ...openDocuments(), invoices: scope(allInvoices), expenses: scope(allExpenses) },
        matchWeights,
      )
      const found = built.find(line).filter(({ matchScore }) => matchScore >= suggestionFloor / 2)
      known.set(line, found)
      return found
    }
  }, [scope, allInvoices, allExpenses, matchWeights])
  const documentOf = useMemo(() => {
    const invoiceById = new Map(allInvoices.map((invoice) => [invoice.id, invoice]))
    const expenseById = new Map(allExpenses.map((expense) => [expense.id, expense]))
    return (kind: BankTransactionLink['entityType'], id: string): DocumentName => {
      if (kind !== 'expense') {
        const invoice = invoiceById.get(id)
        return {
          name: invoice?.invoiceNumber ?? '…',
          detail: invoice?.customerSnapshot?.name ?? '',
          to: `/accounting/invoices/${encodeURIComponent(id)}`,
        }
      }
      const expense = expenseById.get(id)
      const { receiptNumber, description, vendor, occurredAt } = expense ?? {}
      return {
        name: receiptNumber || description || vendor || '…',
        detail: [vendor, occurredAt && formatDate(occurredAt)].filter(Boolean).join(', '),
        to: `/accounting/expenses/${encodeURIComponent(id)}`,
      }
    }
  }, [allInvoices, allExpenses])
  const linksOf = useMemo(() => (line: BankTransaction) => byLine.get(line.id) ?? noLinks, [byLine])
  const rows = useMemo(() => ({ matchesOf: matcher, linksOf, documentOf }), [matcher, linksOf, documentOf])
  return { accounts, lines, rows }
}

const noLinks: readonly BankTransactionLink[] = []

export type BankRows = ReturnType<typeof useBankBooks>['rows']
