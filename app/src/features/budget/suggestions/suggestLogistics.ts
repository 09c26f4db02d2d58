import { computeCateringPlan, computeVehicleAutoSource, loggedKm } from '@/data/budget'
import { listShootingDays, projectVehicles } from '@/data/projects'
import type { Project } from '@/types'
import type { Suggestions } from './createSuggestions'
import type { BudgetRecords } from './records'

/** Meals and vehicles. */
export function suggestLogistics(
  { t, tPlural, format, daysText, suggest }: Suggestions,
  project: Project,
  { timesheetProjects, timeEntries }: BudgetRecords,
): void {
  const { crew = [], temporaryCrew = [], budget = {} } = project
  const rentalDays = listShootingDays(project).length
  const catering = computeCateringPlan({
    cateringCalc: budget.cateringCalc,
    crew,
    temporaryCrew,
    rentalDays,
  })
  suggest('catering', 'plan', {
    total: catering.total,
    from: `${tPlural('billing.from.people', catering.people, { one: '{count} person', other: '{count} people' })} × ${daysText(catering.days)} × ${format(catering.rate)}`,
    items: [],
  })

  const vehicles = computeVehicleAutoSource({
    cars: projectVehicles(project.projectRequirements),
    rentalDays,
    transportCalc: budget.transportCalc,
    actualKm: loggedKm(project.id, timesheetProjects, timeEntries),
  })
  suggest('transport', 'plan', {
    total: vehicles.total,
    from: vehicles.subItems.map(({ label }) => label).join(', '),
    items: vehicles.subItems,
  })
  if (vehicles.km?.actualKm) {
    suggest('transport', 'actual', {
      total: vehicles.km.chargedCost,
      from: t('billing.from.km', '{km} km driven', { km: vehicles.km.actualKm }),
      items: [],
    })
  }
}
