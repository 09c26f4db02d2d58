import type { Project } from '@/types'
import {
  insuranceOfOwn,
  type LapseReason,
  lapsesOf,
  ownUnitsOn,
  type ProjectInsuranceRecords,
  type Units,
} from './projectInsurance'

/** The own items, with the units that are needed, that aren't well covered on the day `today`, and why. */
export const findLapses = (
  units: Units,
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
 * Why own gear that a project has on the day `today` isn't insured then; what comes for that day alone counts too.
 * Nobody who keeps no policies at all is warned of each of their days.
 */
export function findLapsesOfDay(project: Project, records: ProjectInsuranceRecords): readonly LapseReason[] {
  if (project.settings?.insuranceSettings?.owned?.enabled === false || !hasPolicies(records)) return []
  const found = findLapses(ownUnitsOn(project, records.today), records)
  const reasons = new Set([...found.values()].flat())
  return (['expired', 'no_insurance'] as const).filter((reason) => reasons.has(reason))
}
