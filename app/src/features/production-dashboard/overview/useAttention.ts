import { groupBy } from '@common/groupBy'
import { dayNumber, toDay } from '@common/wallTime'
import { useMemo } from 'react'
import { useAddressBook } from '@/core/contacts'
import { useRecords } from '@/core/records'
import { type SpendLimits, spendLevelOf } from '@/data/analytics'
import { budgetProvidersOf, computeBudgetVsActuals } from '@/data/budget'
import { findDoubleBookings } from '@/data/calendar'
import { ownedGear } from '@/data/records/ownedGear'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { type Translate, useTranslation } from '@/i18n'
import { useNamedGear } from '@/shared/hooks/device/useGearTitle'
import { useRentalsAhead } from '@/shared/hooks/device/useRentalsAhead'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDate } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'
import { returnChecklistPath } from '@/shared/utils/returnChecklistPath'
import type { Project } from '@/types'
import type { LateInvoice } from '../lateBills'
import { useMoney } from '../useMoney'
import type { LateAtHouse, Production } from '../useProductions'
import type { AttentionLine } from './Attention'

const namesShown = 3

/** People and gear that are booked twice, with one of these projects at least. */
export function useBookedTwice(
  wanted: readonly Project[],
  projects: readonly Project[],
): readonly AttentionLine[] {
  const { t } = useTranslation()
  const today = dayNumber(useToday())
  const gear = useNamedGear(useRecords(ownedGear))
  const rentals = useRentalsAhead()
  const contacts = useAddressBook()
  const bookings = useMemo(
    () => findDoubleBookings(projects, contacts, gear, rentals, today),
    [projects, contacts, gear, rentals, today],
  )
  const ids = new Set(wanted.map(({ id }) => id))
  return bookings
    .filter(({ projectIds }) => projectIds.some((id) => ids.has(id)))
    .map(({ key, name, days, projectIds }) => {
      const day = toDay(days[0] ?? 0)
      const names = projects.flatMap((project) => (projectIds.includes(project.id) ? [project.name] : []))
      return {
        key,
        isSerious: false,
        to: `/calendar?day=${day}`,
        title: t('calendar.twice.one', '{name} is booked twice', { name }),
        text: [formatDate(day), ...names].filter(Boolean).join(', '),
      }
    })
}

const nameOf = ({ name }: Project, t: Translate) => name || t('project.untitled', 'Untitled project')

/** Productions that have cost more than was planned. */
export function useOverspent(productions: readonly Production[]): readonly AttentionLine[] {
  const { t } = useTranslation()
  const { money } = useMoney()
  return productions
    .filter(({ budget, spent }) => budget > 0 && spent > budget)
    .map(
      ({ project, budget, spent, state }): AttentionLine => ({
        key: `over/${project.id}`,
        isSerious: state.level === 'red',
        to: `/project/${project.id}?tab=budget`,
        title: t('billing.over', '{line} is {amount} over', {
          line: nameOf(project, t),
          amount: money(spent - budget),
        }),
        text: t('billing.overText', '{spent} of {planned} spent.', {
          spent: money(spent),
          planned: money(budget),
        }),
      }),
    )
}

/** Answers the line of an unpaid invoice, with whom or what it is for. */
export function useLineOfBill() {
  const { tPlural, locale } = useTranslation()
  return ({ id, name, days, invoice, open }: LateInvoice, whose: string | undefined): AttentionLine => ({
    key: `invoice/${id}`,
    isSerious: false,
    to: `/accounting/invoices/${id}`,
    title: tPlural(
      'productionDashboard.lateInvoice',
      days,
      { one: 'Invoice {number} is {count} day late', other: 'Invoice {number} is {count} days late' },
      { number: name },
    ),
    text: [whose, `${formatSum(open, locale)} ${invoice.currency || 'EUR'}`].filter(Boolean).join(', '),
  })
}

/** What of productions is late: gear that has to come back, invoices and tasks. */
export function useLate(productions: readonly Production[]): readonly AttentionLine[] {
  const { t, tPlural } = useTranslation()
  const lineOfBill = useLineOfBill()
  return productions.flatMap(({ project, late: all }): AttentionLine[] => {
    const atHouses = all.filter((one): one is LateAtHouse => 'house' in one)
    const {
      gear = [],
      task = [],
      invoice = [],
    } = Object.fromEntries(
      groupBy(
        all.filter((one) => !('house' in one)),
        ({ kind }) => kind,
      ),
    )
    const namesOf = (some: typeof all) => some.slice(0, namesShown).map(({ name }) => name)
    const lines: AttentionLine[] = []
    for (const [house, [item, ...others]] of groupBy(atHouses, ({ house }) => house)) {
      lines.push({
        key: `house/${project.id}/${house}`,
        isSerious: false,
        to: `/project/${project.id}?tab=rental`,
        title: tPlural(
          'productionDashboard.dueBack',
          others.length + 1,
          {
            one: '{count} item was due back on {date}',
            other: '{count} items were due back on {date}',
          },
          { date: formatDate(item?.since) },
        ),
        text: `${nameOf(project, t)}, ${house}`,
      })
    }
    if (gear.length) {
      lines.push({
        key: `gear/${project.id}`,
        isSerious: false,
        to: returnChecklistPath(project.id),
        title: tPlural('productionDashboard.missing', gear.length, {
          one: '{count} item is missing',
          other: '{count} items are missing',
        }),
        text: `${nameOf(project, t)}: ${namesOf(gear).join(', ')}`,
      })
    }
    lines.push(...(invoice as LateInvoice[]).map((bill) => lineOfBill(bill, nameOf(project, t))))
    if (task.length) {
      lines.push({
        key: `task/${project.id}`,
        isSerious: false,
        to: `/project/${project.id}?tab=rental`,
        title: tPlural('productionDashboard.state.task', task.length, {
          one: '{count} task late',
          other: '{count} tasks late',
        }),
        text: `${nameOf(project, t)}: ${namesOf(task).join(', ')}`,
      })
    }
    return lines
  })
}

/** What a person has to settle in one production. */
export function useAttention(
  production: Production | undefined,
  projects: readonly Project[],
  limits: SpendLimits,
): readonly AttentionLine[] {
  const { t } = useTranslation()
  const { money } = useMoney()
  const contacts = useAddressBook()
  const houses = useRecords(userRentalHouses)
  const shown = production ? [production] : []
  const overspent = useOverspent(shown)
  const late = useLate(shown)
  const twice = useBookedTwice(
    shown.map(({ project }) => project),
    projects,
  )
  if (!production) return []
  const { project } = production
  const providers = budgetProvidersOf(project, { contacts, rentalHouses: houses, t })
  const lines = computeBudgetVsActuals(project, t, undefined, providers)
    .sections.filter(({ budget, actual }) => budget > 0 && actual > budget)
    .map(({ key, label, budget, actual }) => ({
      key,
      isSerious: spendLevelOf({ budget, spent: actual }, limits) === 'red',
      to: `/project/${project.id}?tab=budget`,
      title: t('billing.over', '{line} is {amount} over', { line: label, amount: money(actual - budget) }),
      text: t('billing.overText', '{spent} of {planned} spent.', {
        spent: money(actual),
        planned: money(budget),
      }),
    }))
  // What was booked and worked is known for the whole alone.
  return [...(lines.length ? lines : overspent), ...late, ...twice]
}
