import { type OwnUnits, ownUnitsOn } from '@/data/projects'
import type { Project } from '@/types'
import { insuranceOfOwn, type LapseReason, lapsesOf, type ProjectInsuranceRecords } from './projectInsurance'

/** The own items, with the units that are needed, that aren't well covered on the day `today`, and why. */
export const findLapses = (
  units: OwnUnits,
  records: ProjectInsuranceRecords,
): ReadonlyMap<string, readonly LapseReason[]> =>
  new Map(
    insuranceOfOwn(units, records).items.flatMap((line) => {
      const reasons = lapsesOf(line)
      return reasons.length ? [[line.id, reasons] as const] : []
    }),
  )

const hasPolicies = ({ ownedGear, gearSets = [] }: ProjectInsuranceRecords) =>
  [ownedGear, gearSets].some((list) => list.some(({ insurance_policies }) => insurance_policies?.length))

/**
 * The own items that a project has on the day `today` and that aren't insured then, by the reason; what comes for that day
 * alone counts too. Nobody who keeps no policies at all is warned of each of their days.
 */
export function findLapsesOfDay(
  project: Project,
  records: ProjectInsuranceRecords,
): ReadonlyMap<LapseReason, readonly string[]> {
  if (project.settings?.insuranceSettings?.owned?.enabled === false || !hasPolicies(records)) return new Map()
  const found = [...findLapses(ownUnitsOn(project, records.today), records)]
  return new Map(
    (['expired', 'no_insurance'] as const).flatMap((reason) => {
      const ids = found.flatMap(([id, reasons]) => (reasons.includes(reason) ? [id] : []))
      return ids.length ? [[reason, ids] as const] : []
    }),
  )
}
