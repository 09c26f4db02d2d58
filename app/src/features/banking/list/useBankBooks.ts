import { useEffect, useMemo, useState } from 'react'
import { openDocuments, useBankingSettings } from '@/core/banking'
import { useOwnLines } from '@/core/banking/useOwnLines'
import { useCompanyScope } from '@/core/companies'
import { useHeldList, useRecords } from '@/core/records'
import {
  type BestMatch,
  createMatcher,
  linksByLine,
  readDocuments,
  standingLinks,
  suggestionFloor,
} from '@/data/banking'
import { bankAccounts } from '@/data/records/bankAccounts'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { formatDate } from '@/shared/utils/dates'
import { throughSteps } from '@/shared/utils/inSlices'

/** What a document is called beside a payment, and where it opens. */
export interface DocumentName {
  name: string
  detail: string
  to: string
}

/** All that the page reads of the ledger, of the company whose books are open. */
export function useBankBooks(isHeld: boolean) {
  const { scope } = useCompanyScope()
  const allAccounts = useRecords(bankAccounts)
  const accounts = useMemo(() => scope(allAccounts), [scope, allAccounts])
  const lines = useOwnLines(useHeldList(bankTransactions, isHeld))
  const links = useHeldList(bankTransactionLinks, isHeld)
  const allInvoices = useHeldList(invoices, isHeld)
  const allExpenses = useHeldList(expenses, isHeld)
  const { matchWeights } = useBankingSettings()

  // Thousands of documents are read with pauses, while the page is there already.
  const [isRead, setIsRead] = useState(false)
  useEffect(() => {
    const leaving = new AbortController()
    const documents = { invoices: allInvoices, expenses: allExpenses }
    throughSteps(readDocuments(documents), leaving.signal).then(
      () => setIsRead(true),
      () => {}, // newer ones are read instead
    )
    return () => leaving.abort()
  }, [allInvoices, allExpenses])
  const byLine = useMemo(() => linksByLine(standingLinks(links, allExpenses)), [links, allExpenses])
  const matcher = useMemo(() => {
    const known = new WeakMap<BankTransaction, readonly BestMatch[]>()
    let built: ReturnType<typeof createMatcher> | undefined
    return (line: BankTransaction): readonly BestMatch[] => {
      const before = known.get(line)
      if (before) return before
      // The matcher is built once a row asks for it, so that the page shows before.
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
  const rows = useMemo(
    () => ({ matchesOf: matcher, isReady: isRead, linksOf, documentOf }),
    [matcher, isRead, linksOf, documentOf],
  )
  return { accounts, lines, rows }
}

const noLinks: readonly BankTransactionLink[] = []

export type BankRows = ReturnType<typeof useBankBooks>['rows']
