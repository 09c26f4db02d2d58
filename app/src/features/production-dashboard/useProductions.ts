import { groupBy } from '@common/groupBy'
import { dayNumber, monthNumber, toMonth } from '@common/wallTime'
import { useMemo } from 'react'
import { useHiddenBudgets } from '@/core/collab'
import { useVatStatusOf } from '@/core/companies'
import { useAddressBook } from '@/core/contacts'
import { useProjectCosts } from '@/core/expenses'
import { useLoaded, useRecords } from '@/core/records'
import { useLabourByProject } from '@/core/time-tracking'
import { buildProjectProfitability } from '@/data/accounting/overview'
import {
  type Late,
  levelOf,
  type ProductionLevel,
  type SpendLimits,
  spendUntilMonths,
} from '@/data/analytics'
import { useCurrentUid } from '@/data/auth'
import { getProjectBudget } from '@/data/budget'
import { type ProjectStage, type ProviderNameContext, stageOf, summaryOf } from '@/data/projects'
import { expenseCategories } from '@/data/records/expenseCategories'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { listLateOrders, toLocalTime } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useDayOfShoot } from '@/shared/hooks/projects/useDayOfShoot'
import { useMissingItems } from '@/shared/hooks/projects/useMissingItems'
import { useToday } from '@/shared/hooks/ui/useToday'
import { getUserCurrency } from '@/shared/utils/currency'
import type { Project } from '@/types'
import { findLateBills, type LateInvoice } from './lateBills'
import { typedSpend } from './typedSpend'

/** An item that a rental house waits for. */
export interface LateAtHouse extends Late {
  kind: 'gear'
  house: string
  /** When it should have been back. */
  since: string
}

export interface Production {
  project: Project
  /** Without any day it is planned. */
  stage: ProjectStage
  /** The day that it works on, "YYYY-MM-DD". */
  day: string
  seesBudget: boolean
  budget: number
  spent: number
  late: readonly (Late | LateAtHouse | LateInvoice)[]
  state: ProductionLevel
}

/** Tasks that should be done by now. After the shoot nobody prepares it any more. */
const lateTasks = ({ checklists }: Project, stage: ProjectStage, today: string): Late[] =>
  (stage === 'wrapped' ? [] : (checklists?.prep?.items ?? []))
    .filter(({ checked, dueDate }) => !checked && !!dueDate && dueDate < today)
    .map(({ id, label, dueDate }) => ({
      kind: 'task',
      id,
      name: label,
      days: dayNumber(today) - dayNumber(dueDate),
    }))

/** Rented gear that is still out after the day on which it was to be brought back. */
const lateAtHouses = (
  project: Project,
  names: Omit<ProviderNameContext, 'project'>,
  today: string,
): LateAtHouse[] =>
  listLateOrders(project, names, today).flatMap(({ id, name: house, items, appointment }) => {
    const since = toLocalTime(appointment?.returnAt).slice(0, 10)
    const days = dayNumber(today) - dayNumber(since)
    return items.map(({ name }, place) => ({
      kind: 'gear' as const,
      id: `${id}/${place}`,
      name,
      days,
      house,
      since,
    }))
  })

/** The months around today that "Budget Trend" shows: what is to be spent next month belongs to it. */
export const monthsAround = (today: string): string[] =>
  [-4, -3, -2, -1, 0, 1].map((distance) => toMonth(monthNumber(today) + distance))

/** How each production stands, by the books and by what is late. */
export function useProductions(projects: readonly Project[], limits: SpendLimits) {
  const today = useToday()
  const dayOf = useDayOfShoot(projects)
  const hidden = useHiddenBudgets()
  const vatStatusOf = useVatStatusOf()
  const bills = useLoaded(invoices)
  const spent = useProjectCosts(useLoaded(expenses))
  const categories = useRecords(expenseCategories)
  const { timeCostsByProject, labourByMonth, labourStatus } = useLabourByProject(projects, spent)
  const missing = useMissingItems()
  const { t } = useTranslation()
  const contacts = useAddressBook()
  const rentalHouses = useRecords(userRentalHouses)
  const currentUserUid = useCurrentUid()

  const lateBills = useMemo(() => findLateBills(bills, projects, today), [bills, projects, today])

  const sources = useMemo(
    () => ({
      expenses: spent,
      expenseCategories: categories,
      vatStatusOf,
      currency: getUserCurrency(),
    }),
    [spent, categories, vatStatusOf],
  )
  const productions = useMemo(() => {
    const names = { contacts, rentalHouses, currentUserUid, t }
    const { rows } = buildProjectProfitability(projects, { ...sources, timeCostsByProject })
    const costs = new Map(rows.map(({ projectId, totalCost }) => [projectId, totalCost]))
    const gone = groupBy(missing, ({ projectId }) => projectId)
    return projects.map((project): Production => {
      const { id } = project
      const day = dayOf(project)
      const stage = stageOf(summaryOf(project), day) ?? 'planned'
      const seesBudget = !hidden.has(id)
      const late: Production['late'] = [
        ...(gone.get(id) ?? []).map(
          ({ rowId, name, dayCount }): Late => ({ kind: 'gear', id: rowId, name, days: dayCount - 1 }),
        ),
        ...lateAtHouses(project, names, today),
        ...(lateBills.get(id) ?? []),
        ...lateTasks(project, stage, today),
      ]
      const money = seesBudget
        ? { budget: getProjectBudget(project), spent: Math.max(costs.get(id) ?? 0, typedSpend(project)) }
        : { budget: 0, spent: 0 }
      return { project, stage, day, seesBudget, ...money, late, state: levelOf({ ...money, late }, limits) }
    })
  }, [
    projects,
    sources,
    timeCostsByProject,
    missing,
    contacts,
    rentalHouses,
    currentUserUid,
    t,
    lateBills,
    hidden,
    limits,
    today,
    dayOf,
  ])

  /** What these have cost until the end of each month. */
  const monthsOf = (chosen: readonly Production[]) =>
    spendUntilMonths(
      chosen.map(({ project }) => project),
      sources,
      labourByMonth,
      monthsAround(today),
    )
  return {
    productions,
    /** Unpaid invoices that belong to none of these. */
    otherBills: lateBills.get('') ?? [],
    /** Without a network the sums lack what crew have handed in. */
    isIncomplete: labourStatus === 'failed' && productions.some(({ seesBudget }) => seesBudget),
    monthsOf,
  }
}
