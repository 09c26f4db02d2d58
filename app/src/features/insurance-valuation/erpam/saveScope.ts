import { updateOwnedGear } from '@/core/owned-gear'
import { updateGearSet } from '@/core/owned-gear/sets'
import { inOneStep } from '@/core/records'
import type { ErpamCoverageScope } from '@/data/records/ownedGear'

/** Where items and sets are covered from now on. */
export const saveScope = (ids: readonly string[], erpam_coverage_scope: ErpamCoverageScope) =>
  inOneStep(
    () => {
      updateOwnedGear(ids, { erpam_coverage_scope })
      for (const id of ids) updateGearSet(id, { erpam_coverage_scope })
    },
    { isAutomatic: true },
  )
