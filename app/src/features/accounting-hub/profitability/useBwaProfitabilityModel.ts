/*
 * Holds the state of the profitability page and derives both of its reports from the same books.
 * Each report has its own period, which is resolved against one fixed moment into a range and then
 * handed to the builder. The BWA always has a range, while the project report runs without one
 * until the filter is on. The memos compare by reference, so callers must pass stable objects or
 * the reports are rebuilt on each render.
 */
import { useMemo, useState } from 'react'
import type { TaxBooks } from '@/data/accounting'
import { discountsKept } from '@/data/accounting/events'
import {
  buildBwaStatement,
  buildProjectProfitability,
  type OverviewPeriod,
  resolveOverviewPeriod,
} from '@/data/accounting/overview'

interface BwaInputs {
  books: TaxBooks
  projects: readonly { id: string; name?: string }[]
  /** Those of projects, among them what crew had: that is in the books of others. Without them, those of the books. */
  projectCosts?: TaxBooks['expenses']
  timeCostsByProject?: Readonly<Record<string, number>>
  ownLabourByProject?: Readonly<Record<string, number>>
  labourStatus?: 'ok' | 'failed'
  labels?: Parameters<typeof buildBwaStatement>[2]
  now?: Date
}

/**
 * One shared object as the default. A literal {} in the parameter list would be new on each render
 * and would make the profitability memo useless.
 */
const none: Readonly<Record<string, number>> = {}

/** Everything that the profitability page shows. Its "now" stays while it is open, and with it the periods. */
export function useBwaProfitabilityModel({
  books,
  projects,
  projectCosts = books.expenses,
  timeCostsByProject = none,
  ownLabourByProject = none,
  labourStatus = 'ok',
  labels,
  now: given,
}: BwaInputs) {
  // Kept in state because a fresh Date on each render would change the dependencies of both range
  // memos.
  const [now] = useState(() => given ?? new Date())
  const [tab, setTab] = useState<'projects' | 'bwa'>('projects')
  const [bwaPeriod, setBwaPeriod] = useState<OverviewPeriod>(() => resolveOverviewPeriod('this-year', now))
  // Takes over the BWA period as a start only; after that the two move independently.
  const [profitPeriod, setProfitPeriod] = useState(bwaPeriod)
  const [isFiltered, setIsFiltered] = useState(false)
  const bwaRange = useMemo(() => resolveOverviewPeriod(bwaPeriod, now), [bwaPeriod, now])
  // The chosen period stays in state while the filter is off, so switching it on again brings the
  // same one back.
  const profitRange = useMemo(
    () => (isFiltered ? resolveOverviewPeriod(profitPeriod, now) : undefined),
    [isFiltered, profitPeriod, now],
  )
  const { invoices, expenseCategories, isSmallBusiness, vatChanges, country } = books
  const keptOf = useMemo(() => discountsKept(books), [books])
  const profitability = useMemo(
    () =>
      buildProjectProfitability(projects, {
        invoices,
        expenses: projectCosts,
        expenseCategories,
        timeCostsByProject,
        dateRange: profitRange,
        isKleinunternehmer: isSmallBusiness,
        vatChanges,
        country,
        keptOf,
      }),
    [
      projects,
      invoices,
      projectCosts,
      expenseCategories,
      timeCostsByProject,
      profitRange,
      isSmallBusiness,
      vatChanges,
      country,
      keptOf,
    ],
  )
  const bwa = useMemo(() => buildBwaStatement(bwaRange, books, labels), [bwaRange, books, labels])
  // The profitPeriod handed out falls back to the stored choice when no range applies, so there is
  // a value to show even without the filter. Overhead alone counts as activity, even when no
  // project has a row.
  return {
    tab,
    setTab,
    bwaRange,
    setBwaPeriod,
    profitRange,
    setProfitPeriod,
    isFiltered,
    setIsFiltered,
    profitPeriod: profitRange ?? profitPeriod,
    profitability,
    bwa,
    ownLabourByProject,
    labourStatus,
    hasActivity: profitability.rows.length > 0 || profitability.overhead !== null,
  }
}
