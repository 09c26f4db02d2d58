import { dayNumber, toDay } from '@common/wallTime'
import { useMemo } from 'react'
import { useAddressBook } from '@/core/contacts'
import { useRecords } from '@/core/records'
import { budgetProvidersOf, computeBudgetVsActuals } from '@/data/budget'
import { findDoubleBookings } from '@/data/calendar'
import { ownedGear } from '@/data/records/ownedGear'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { useTranslation } from '@/i18n'
import { useNamedGear } from '@/shared/hooks/device/useGearTitle'
import { useRentalsAhead } from '@/shared/hooks/device/useRentalsAhead'
import { useMissingItems } from '@/shared/hooks/projects/useMissingItems'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDate } from '@/shared/utils/dates'
import { returnChecklistPath } from '@/shared/utils/returnChecklistPath'
import type { Project } from '@/types'
import { useMoney } from '../useMoney'
import type { AttentionLine } from './Attention'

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

/** What a person has to settle in one production. */
export function useAttention(project: Project, projects: readonly Project[]): readonly AttentionLine[] {
  const { t, tPlural } = useTranslation()
  const { money } = useMoney()
  const contacts = useAddressBook()
  const houses = useRecords(userRentalHouses)
  const missing = useMissingItems([project.id])
  const twice = useBookedTwice([project], projects)
  const providers = budgetProvidersOf(project, { contacts, rentalHouses: houses, t })
  const overspent = computeBudgetVsActuals(project, t, undefined, providers)
    .sections.filter(({ budget, actual }) => budget > 0 && actual > budget)
    .map(({ key, label, budget, actual }) => ({
      key,
      isSerious: true,
      to: `/project/${project.id}?tab=budget`,
      title: t('billing.over', '{line} is {amount} over', { line: label, amount: money(actual - budget) }),
      text: t('billing.overText', '{spent} of {planned} spent.', {
        spent: money(actual),
        planned: money(budget),
      }),
    }))
  const gone = missing.length
    ? [
        {
          key: 'missing',
          isSerious: false,
          to: returnChecklistPath(project.id),
          title: tPlural('productionDashboard.missing', missing.length, {
            one: '{count} item is missing',
            other: '{count} items are missing',
          }),
          text: missing
            .slice(0, 3)
            .map(({ name }) => name)
            .join(', '),
        },
      ]
    : []
  return [...overspent, ...gone, ...twice]
}
