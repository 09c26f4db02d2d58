/*
 * Turns a list of exported items and one policy number into changes for the caller to store; the
 * items themselves stay untouched. Each item lands on one side: among the updates, with its old
 * policies and the new one, or among the skipped ids when it has that number already. A blank
 * number gives two empty lists.
 */
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { isNumber, nowIso } from '@/shared/utils/plain'
import { isSameName } from '@/shared/utils/shape'
import { stableId } from '@/shared/utils/stableId'
import type { InsurancePolicy } from '../cover'

interface ErpamPolicyOptions {
  items: readonly OwnedGearItem[]
  policyNumber: string
  notes?: string
  resolveCoverage: (item: OwnedGearItem) => number | null
}

export interface ErpamPolicyUpdates {
  updates: { id: string; updates: { insurance_policies: InsurancePolicy[] } }[]
  /** The ids of items that have this policy already. */
  skippedIds: string[]
}

/** Gives exported items their policy, once. */
export function buildErpamPolicyUpdates({
  items,
  policyNumber,
  notes = '',
  resolveCoverage,
}: ErpamPolicyOptions): ErpamPolicyUpdates {
  const number = policyNumber.trim()
  const result: ErpamPolicyUpdates = { updates: [], skippedIds: [] }
  if (!number) return result
  const now = nowIso()
  for (const item of items) {
    const policies = item.insurance_policies ?? []
    if (policies.some(({ policy_number }) => isSameName(policy_number, number))) {
      result.skippedIds.push(item.id)
      continue
    }
    // A coverage of 0 is kept, while null or a negative figure is stored as null.
    const coverage = resolveCoverage(item)
    const policy: InsurancePolicy = {
      // Two devices that export the same list give an item one policy, not two.
      id: stableId(`ERPAM ${item.id} ${number.toLowerCase()}`),
      provider: 'ERPAM',
      policy_number: number,
      policy_type: 'all-risk',
      coverage_amount: isNumber(coverage) && coverage >= 0 ? coverage : null,
      annual_premium: null,
      expiry_date: null,
      notes: notes.trim(),
      created_at: now,
      updated_at: now,
    }
    // The update names the whole field, so the item's earlier policies have to be in the array
    // too.
    result.updates.push({ id: item.id, updates: { insurance_policies: [...policies, policy] } })
  }
  return result
}
