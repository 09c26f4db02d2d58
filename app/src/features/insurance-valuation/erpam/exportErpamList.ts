import { changePolicies } from '@/core/owned-gear/insurance'
import { takeBack, updateSingle } from '@/core/records'
import {
  buildErpamPolicyUpdates,
  type ErpamHead,
  type ErpamLine,
  generateErpamWorkbook,
} from '@/data/insurance'
import { preferences } from '@/data/records/preferences'
import { translate as t, translatePlural } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { InsuranceEntry } from '../fleet/useInsuranceValuation'

interface ErpamExport {
  chosen: readonly { entry: InsuranceEntry; line: ErpamLine }[]
  head: ErpamHead
}

/** Makes the list, and once the user has it gives its items their policy. False when nobody wanted the file. */
export async function exportErpamList({ chosen, head }: ErpamExport): Promise<boolean> {
  try {
    const file = await generateErpamWorkbook(
      chosen.map(({ line }) => line),
      head,
    )
    const { status } = await saveFile(file, `ERPAM_${head.date}.xlsx`)
    if (status === 'cancelled') return false
  } catch (error) {
    reportError({ message: 'ERPAM export failed', error, source: 'exportErpamList' })
    throw error
  }
  const { policyholder, policyNumber } = head
  updateSingle(preferences, (all) => ({ ...all, erpamExport: { policyholder, policyNumber } }))
  const valueEach = new Map(chosen.map(({ entry }) => [entry.id, entry.valueEach]))
  const { updates } = buildErpamPolicyUpdates({
    items: chosen.flatMap(({ entry: { row } }) => (row.kind === 'item' ? row.item : [])),
    policyNumber,
    resolveCoverage: ({ id }) => valueEach.get(id) ?? null,
  })
  const policies = new Map(updates.map(({ id, updates }) => [id, updates.insurance_policies]))
  const changes = changePolicies([...policies.keys()], (before, id) => policies.get(id) ?? before)
  showToast({
    type: 'success',
    message: changes.length
      ? translatePlural(
          'insurance.erpam.nowInsured',
          changes.length,
          {
            one: 'List exported. {count} item now has the policy {policy}.',
            other: 'List exported. {count} items now have the policy {policy}.',
          },
          { policy: policyNumber },
        )
      : t('insurance.erpam.exported', 'List exported'),
    action: changes.length
      ? { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) }
      : undefined,
  })
  return true
}
