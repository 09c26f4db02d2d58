import { isBookedOn } from '@/data/projects'
import type { Project } from '@/types'
import {
  insuranceOfOwn,
  type LapseReason,
  lapsesOf,
  ownUnitsIn,
  type ProjectInsuranceRecords,
  type Units,
} from './projectInsurance'

/** Of own items, with the units that are needed, those that aren't well covered on the day `today`, and why. */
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
export function findLapsesOfDay(
  { categories, temporaryGear, settings }: Project,
  records: ProjectInsuranceRecords,
): readonly LapseReason[] {
  if (settings?.insuranceSettings?.owned?.enabled === false || !hasPolicies(records)) return []
  const booked = temporaryGear.filter((category) => isBookedOn(category, records.today))
  const found = findLapses(ownUnitsIn({ categories: [...categories, ...booked] }), records)
  const reasons = new Set([...found.values()].flat())
  return (['expired', 'no_insurance'] as const).filter((reason) => reasons.has(reason))
}
