import { getCurrentUid } from '@/data/auth'
import { contractCurrency, isSettled, timesheetIdOf } from '@/data/contracts'
import { inPaperLanguage } from '@/data/pdf/paperTexts'
import type { Contract } from '@/data/records/contracts'
import type { InvoiceLineItem } from '@/data/records/invoices'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { generateId } from '@/shared/utils/generateId'

/** What a signed contract pays once for the gear that its person brings. */
export interface GearFee {
  /** By which invoices know it. */
  key: string
  contractId: string
  name: string
  amount: number
  currency: string
}

type Kept = Pick<TimesheetProject, 'id' | 'contractId'>

/** The signed contracts of the person at this device on which these timesheets rest. */
export function contractsOfSheets(contracts: readonly Contract[], sheets: readonly Kept[]): Contract[] {
  const uid = getCurrentUid()
  return contracts.filter((contract) => {
    const { id, contractorUid, deleted } = contract
    const isOwn = !!uid && contractorUid === uid && !deleted && isSettled(contract)
    return isOwn && sheets.some((sheet) => sheet.contractId === id || sheet.id === timesheetIdOf(contract))
  })
}

/** The fees of the person at this device, by the contracts on which these timesheets rest. */
export function gearFeesOf(contracts: readonly Contract[], sheets: readonly Kept[]): GearFee[] {
  return contractsOfSheets(contracts, sheets).flatMap(({ id, formData }) => {
    const { enabled, flatRate = 0, description } = formData.equipmentRental ?? {}
    if (!enabled || !flatRate) return []
    const name = description?.trim() || formData.subject.projectName
    const currency = contractCurrency(formData)
    return [{ key: `contractGear:${id}`, contractId: id, name, amount: flatRate, currency }]
  })
}

export const gearFeeLabel = (language: 'de' | 'en'): Promise<string> =>
  inPaperLanguage(language, (t) => t('invoices.sources.gearFees', 'Own gear by contract'))

export const gearFeeLine = (
  { contractId, name, amount }: GearFee,
  taxRate: number,
  label: string,
): InvoiceLineItem => ({
  id: generateId(),
  kind: 'source',
  sourceRef: { kind: 'contractGear', id: contractId },
  description: `${label}\n${name}`,
  quantity: 1,
  unit: 'flat',
  unitPrice: amount,
  lineNet: amount,
  taxRate,
})
