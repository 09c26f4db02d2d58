import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import { useOwnLines } from '@/core/banking/useOwnLines'
import { useIssuer } from '@/core/companies'
import { useBooks, useMoneyBooks } from '@/core/ledger'
import { accounts } from '@/data/accounting'
import {
  computeAccountBalances,
  fiscalYearName,
  transitionPartOf,
  unbookedLines,
  whyNotLockable,
  yearAfter,
  yearBefore,
} from '@/data/accounting/ledger'
import { isCorporation } from '@/data/companies'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { useToday } from '@/shared/hooks/ui/useToday'
import { findCustomers } from './entries'

const noLines: readonly BankTransaction[] = []

/** The books of the year that the address names, with the ways to its neighbours. */
export function useLedger() {
  const today = useToday()
  const [day, setDay] = useSearchParamsState('year')
  const { sources, ...model } = useBooks(day, today)
  const { fiscalYear } = model
  const { companyId, fiscalYears, journalEntries } = sources
  const navigate = useNavigate()
  const money = useMoneyBooks()
  const hasShares = isCorporation(useIssuer().legalForm)
  const { start, end } = fiscalYear
  const bankTransactions = useOwnLines(money.bankTransactions ?? noLines)
  const unbooked = useMemo(
    () => unbookedLines({ ...money, bankTransactions }, { start, end }, model.journal),
    [money, bankTransactions, start, end, model.journal],
  )
  const isFirst = fiscalYears.length > 0 && !fiscalYears.some((year) => year.start < start)
  const next = yearAfter(fiscalYear, fiscalYears, companyId)
  const beginning = useMemo(() => {
    const [year] = fiscalYears.toSorted((one, other) => (one.start < other.start ? -1 : 1))
    const entries = journalEntries.filter(
      ({ source, fiscalYearId }) => source.type === 'opening' && fiscalYearId === year?.id,
    )
    const balances = computeAccountBalances(entries)
    const of = (account: string) => balances.find(({ number }) => number === account)?.saldo
    const ofYear = journalEntries.filter(({ fiscalYearId }) => fiscalYearId === year?.id)
    return (
      year && {
        year,
        /** Nothing but its balances stands in any year yet, so its days can still be others. */
        mayMove: fiscalYears.length === 1 && entries.length === journalEntries.length,
        /** Somebody may have booked by hand what there was, against own capital. */
        isSaid: ofYear.some(({ legs }) => legs.some(({ accountNumber }) => /^[29]/.test(accountNumber))),
        shares: of(accounts.capital),
        /** Undefined where nobody has said what there was: an entry by hand begins a year, too. */
        said: year.transition && {
          bank: of(accounts.bank) ?? 0,
          kasse: of(accounts.cash) ?? 0,
          forderungen: of(accounts.receivables) ?? 0,
          verbindlichkeiten: of(accounts.payables) ?? 0,
          umsatzsteuer: of(accounts.vatPayments) ?? 0,
          anlagevermoegen: balances
            .filter(({ position }) => position === 'aktiv.anlage')
            .map(({ number, rawBalance }) => ({ accountNumber: number, amount: rawBalance })),
        },
      }
    )
  }, [fiscalYears, journalEntries])
  const customerOf = useMemo(() => findCustomers(sources.invoices), [sources.invoices])
  return {
    customerOf,
    /** What the books have begun with; undefined before anything stands in them. */
    beginning,
    openEntry: (id: string) =>
      void navigate({
        search: `?${new URLSearchParams({ year: start, view: 'journal', focus: `entry:${id}` })}`,
      }),
    model,
    sources,
    companyId,
    fiscalYears,
    money,
    unbooked,
    today,
    yearName: fiscalYearName(fiscalYear),
    transitionPart: hasShares ? null : transitionPartOf(fiscalYear, fiscalYears, companyId),
    /** Such a company had a Bilanz before, wherever that was kept: its beginning here taxes nothing. */
    hasShares,
    lockProblem: whyNotLockable(model, { fiscalYears, today }),
    /** Keeps the year open to be read after its lock. */
    stay: () => setDay(start),
    /** Whether the books have a beginning: without one nobody knows what the company had before. */
    isBegun: !!beginning && (beginning.isSaid || !!beginning.year.transition || !!beginning.year.closedAt),
    goBack: isFirst ? undefined : () => setDay(yearBefore(fiscalYear, fiscalYears, companyId).start),
    goOn: next.start > today ? undefined : () => setDay(next.start),
  }
}

export type Ledger = ReturnType<typeof useLedger>
