import { affectedItemsOf } from '@/data/damage-reports'
import { countUnits, serialsOf } from '@/data/owned-gear'
import { type DamageReport, damageReports } from '@/data/records/damageReports'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import {
  type FoundDamage,
  isKnownLost,
  itemIdsAfter,
  projectWearId,
  withoutReported,
} from '../owned-gear/returns'
import { getRecord, getRecords } from '../records'

/** Whether units became an item of their own by a return of the same project or sub-rental. */
const cameApart = ({ subrental_id, project_id }: DamageReport, { id }: OwnedGearItem) =>
  getRecords(ownedGear).some(({ units_apart = [] }) =>
    units_apart.some((part) => {
      const [returnOf] = part.since.split(' ')
      return part.id === id && (returnOf === project_id || returnOf === subrental_id)
    }),
  )

/** Whether a return has noted the same damage, and asked for the condition then. */
const isFromReturn = ({ subrental_id, project_id }: DamageReport, { id, wear_log = [] }: OwnedGearItem) =>
  wear_log.some(({ id: entryId, source }) => {
    if (source?.kind !== 'return') return false
    const { transactionId = '' } = source
    const isOfProject = getRecord(rentalTransactions, transactionId)?.linked_project_id === project_id
    return entryId === projectWearId(project_id, id) || transactionId === subrental_id || isOfProject
  })

/** Own gear of a report whose condition nobody has said yet. */
export function damagedGearOfReport(report: DamageReport): FoundDamage[] {
  const { damage_type, severity, affected_serials = [] } = report
  const condition = damage_type === 'lost' || damage_type === 'stolen' ? 'missing' : 'damaged'
  return affectedItemsOf(report, getRecords(ownedGear)).flatMap((gearId): FoundDamage[] => {
    const item = getRecord(ownedGear, gearId)
    if (!item || isKnownLost(item, { condition })) return []
    if (isFromReturn(report, item) || cameApart(report, item)) return []
    const damage = { gearId, condition, isDestroyed: severity === 'total_loss' } as const
    const serials = serialsOf(item).filter((serial) => affected_serials.includes(serial))
    if (countUnits(item) === 1 || !serials.length) return [{ ...damage, isPart: true }]
    return serials.map((serial) => ({ ...damage, unit: { serial, logId: serial } }))
  })
}

/** The report of a project that names all of what its return lacks of an own item, such as one of a theft before. */
export function reportBeforeReturn(projectId: string, damage: FoundDamage): DamageReport | undefined {
  const { gearId, condition, count = 1 } = damage
  const item = getRecord(ownedGear, gearId)
  if (!item) return
  const isSingle = countUnits(item) === 1 && !item.units_apart?.length
  if (!isSingle && withoutReported(projectId, [damage]).length) return
  const ids = itemIdsAfter(item, projectId, count)
  const register = getRecords(ownedGear)
  return getRecords(damageReports).findLast(
    (report) =>
      report.project_id === projectId &&
      report.status !== 'voided' &&
      (report.damage_type === 'damaged') === (condition === 'damaged') &&
      affectedItemsOf(report, register).some((id) => ids.includes(id)),
  )
}
