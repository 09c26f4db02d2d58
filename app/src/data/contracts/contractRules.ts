import { hashText } from '@common/hashes'
import { roundMoney } from '@common/money'
import type { Contract, ContractFormData } from '@/data/records/contracts'
import type { Translate } from '@/i18n'

export interface ContractTotals {
  totalGage: number
  equipmentTotal: number
  grandTotal: number
}

/** Each agreed date is paid once, whatever is done on it. */
export const paidDays = ({ duration }: Pick<ContractFormData, 'duration'>): number =>
  new Set(duration.daySchedule.map(({ date }) => date).filter(Boolean)).size

/** The money in which a contract pays. */
export const contractCurrency = ({
  order,
  compensation,
}: Pick<ContractFormData, 'order' | 'compensation'>): string =>
  order?.currency ?? compensation.currency ?? 'EUR'

export function computeContractTotals(formData: ContractFormData): ContractTotals {
  const { order } = formData
  if (order) return { totalGage: order.subtotal, equipmentTotal: 0, grandTotal: order.subtotal }
  const { compensation, equipmentRental } = formData
  const days = paidDays(formData)
  const totalGage =
    compensation.compensationType === 'lumpSum'
      ? (compensation.lumpSumTotal ?? 0) * (compensation.lumpSumKind === 'daily' ? days : 1)
      : (compensation.dayRate ?? 0) * days
  const equipmentTotal = equipmentRental?.enabled ? (equipmentRental.flatRate ?? 0) : 0
  return {
    totalGage: roundMoney(totalGage),
    equipmentTotal: roundMoney(equipmentTotal),
    grandTotal: roundMoney(totalGage + equipmentTotal),
  }
}

/** What still has to be written before a contract can be sent. */
export function listMissingContractFields({
  producer,
  contractor,
  subject,
  duration,
  compensation,
  order,
}: ContractFormData): string[] {
  const isLumpSum = compensation.compensationType === 'lumpSum'
  const needed: [string, unknown][] = [
    ['producer.name', producer.name.trim()],
    ['contractor.name', contractor.name.trim()],
    ['subject.projectName', subject.projectName.trim()],
    ['duration.startDate', duration.startDate],
    ['duration.endDate', duration.endDate],
    ...(order
      ? []
      : ([
          ['subject.position', subject.position.trim()],
          isLumpSum
            ? ['compensation.lumpSumTotal', compensation.lumpSumTotal]
            : ['compensation.dayRate', compensation.dayRate],
          ['duration.daySchedule', duration.daySchedule.length],
        ] as [string, unknown][])),
  ]
  return needed.filter(([, value]) => !value).map(([path]) => path)
}

export type SigningSide = 'producer' | 'contractor'

/** Who may sign now, and for whom. */
export function canSignContract(
  contract: Pick<
    Contract,
    'status' | 'creatorUid' | 'sentBy' | 'contractorUid' | 'signatureProducer' | 'signatureContractor'
  >,
  uid: string | null | undefined,
  role: string | null | undefined,
): { canSign: boolean; side: SigningSide | null } {
  const nobody = { canSign: false, side: null }
  if (!uid) return nobody
  const { status } = contract
  // Many of the crew plan the project too: whom the contract pays signs for themselves all the same.
  const isContractor =
    contract.contractorUid === uid &&
    contract.creatorUid !== uid &&
    contract.sentBy !== uid &&
    role !== 'owner'
  const isManager = !isContractor && (role === 'owner' || role === 'editor')
  if (isManager && !contract.signatureProducer && ['pending_signature', 'signed_contractor'].includes(status))
    return { canSign: true, side: 'producer' }
  if (
    isContractor &&
    !contract.signatureContractor &&
    ['pending_signature', 'signed_producer'].includes(status)
  )
    return { canSign: true, side: 'contractor' }
  return nobody
}

/** Whether nobody is asked to sign it: it is being written, or somebody turned it down. */
export const isWithdrawn = ({ status }: Pick<Contract, 'status'>): boolean =>
  status === 'draft' || status === 'rejected'

/** Whether both sides have agreed to the contract. */
export const isSettled = ({ status }: Pick<Contract, 'status'>): boolean =>
  status === 'fully_signed' || status === 'analog_uploaded'

export function contractStatusLabel(status: string, t: Translate): string {
  const labels: Record<string, string> = {
    draft: t('contracts.status.draft', 'Draft'),
    pending_signature: t('contracts.status.pending_signature', 'Pending Signature'),
    signed_producer: t('contracts.status.signed_producer', 'Producer Signed'),
    signed_contractor: t('contracts.status.signed_contractor', 'Contractor Signed'),
    fully_signed: t('contracts.status.fully_signed', 'Fully Signed'),
    rejected: t('contracts.status.rejected', 'Rejected'),
    expired: t('contracts.status.expired', 'Expired'),
    analog_uploaded: t('contracts.status.analog_uploaded', 'Analog Uploaded'),
    sent: t('contracts.status.sent', 'Sent'),
    signed: t('contracts.status.signed', 'Signed'),
  }
  return labels[status] ?? status
}

/** The hash of a contract's content, in whatever order its fields were written. */
export async function hashContract({
  formData,
  language,
  tariffId,
}: Pick<Contract, 'formData' | 'language' | 'tariffId'>): Promise<string> {
  const sorted = (value: unknown): unknown => {
    if (Array.isArray(value)) return value.map(sorted)
    if (value && typeof value === 'object') {
      return Object.fromEntries(
        Object.entries(value)
          .filter(([, entry]) => entry !== undefined)
          .sort(([first], [second]) => (first < second ? -1 : 1))
          .map(([key, entry]) => [key, sorted(entry)]),
      )
    }
    return value
  }
  return hashText(JSON.stringify(sorted({ formData, language, tariffId })))
}
