import { inOneStep, updateRecord } from '@/core/records'
import type { Changes } from '@/data/changes'
import type { InsurancePolicy } from '@/data/insurance'
import { gearSets } from '@/data/records/gearSets'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { isEqual } from '@/shared/utils/difference'
import { updateOwnedGear } from '.'

const apart = { isAutomatic: true }

type Policies = readonly InsurancePolicy[]

/** Changes the policies of items and of sets that are insured as a whole, as one step. */
export const changePolicies = (
  ids: readonly string[],
  change: (policies: Policies, id: string) => Policies,
): Changes =>
  inOneStep(() => {
    const edit = <Insured extends { id: string; insurance_policies?: InsurancePolicy[] }>(
      record: Insured,
    ): Insured => {
      const before = record.insurance_policies ?? []
      const after = change(before, record.id)
      return isEqual(before, after) ? record : { ...record, insurance_policies: [...after] }
    }
    for (const id of ids) {
      updateRecord(ownedGear, id, edit, apart)
      updateRecord(gearSets, id, edit, apart)
    }
  }, apart)

/** Leaves items out of all that concerns insurance, or takes them in again. Those that are so already don't change. */
export const excludeFromInsurance = (ids: readonly string[], isExcluded: boolean): Changes =>
  updateOwnedGear(ids, (item): OwnedGearItem => {
    if (Boolean(item.excluded_from_insurance) === isExcluded) return item
    return { ...item, excluded_from_insurance: isExcluded }
  })
