/*
 * Gathers what the cash book page shows: the tills in scope, the chosen one, its ledger and the
 * warnings drawn from it. Choosing a till sets state, which leads to another register, and the
 * ledger and everything computed from it follow. The memos keep the ledger from being rebuilt
 * while its register and entries stay the same.
 */
import { useMemo, useState } from 'react'
import { useCompanyScope } from '@/core/companies'
import { useLoaded, useRecords } from '@/core/records'
import { cashLedger, findDrifted, findLate, findOverdraw } from '@/data/cashbook'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { cashRegisters } from '@/data/records/cashRegisters'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'

/** The tills of the open books, and the ledger of the one that is shown. */
export function useCashBook(focused: string | null) {
  const { scope } = useCompanyScope()
  const all = useRecords(cashRegisters)
  const registers = useMemo(() => scope(all), [scope, all])
  const entries = useLoaded(cashBookEntries)
  // A link to an entry opens its till.
  const [chosen, setChosen] = useState(() => entries.find(({ id }) => id === focused)?.registerId)
  // The chosen id may be undefined or belong to a till outside the current scope; then the first
  // active till is taken, and failing that the first of any status. With no tills at all it stays
  // undefined.
  const register =
    registers.find(({ id }) => id === chosen) ??
    registers.find(({ status }) => status === 'active') ??
    registers[0]
  const ledger = useMemo(() => (register ? cashLedger(register, entries) : []), [register, entries])
  const allExpenses = useLoaded(expenses)
  const allInvoices = useLoaded(invoices)
  const drifted = useMemo(
    () => findDrifted(ledger, { expenses: allExpenses, invoices: allInvoices }),
    [ledger, allExpenses, allInvoices],
  )
  const uncheckedCount = useMemo(() => {
    // A missing status counts as a draft, through the default in the destructuring; only the ids
    // of drafts enter the set.
    const drafts = new Set(allExpenses.flatMap(({ id, status = 'draft' }) => (status === 'draft' ? id : [])))
    // Counts rows of this till that stem from an expense still in draft. Reversals are skipped: an
    // entry and its reversal for one draft count as 1, not 2.
    return ledger.filter(({ sourceType, sourceId, isReversal }) => {
      return sourceType === 'expenseReflection' && !isReversal && drafts.has(sourceId ?? '')
    }).length
  }, [ledger, allExpenses])
  // The balance is that of the last ledger row, so it relies on the order of the ledger. A till
  // without entries shows its opening balance, and no till shows 0.
  return {
    registers,
    register,
    entries,
    ledger,
    chooseRegister: setChosen,
    balance: ledger.at(-1)?.runningBalance ?? register?.openingBalance ?? 0,
    overdraw: findOverdraw(ledger),
    drifted,
    late: register ? findLate(register, ledger) : [],
    uncheckedCount,
  }
}

export type CashBook = ReturnType<typeof useCashBook>
