import { MAINTENANCE_TYPES, type MaintenanceEntry } from '@/data/normalizers'
import { ownedGearTitle } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import { list, mapList } from '@/shared/utils/shape'
import type { AppState } from '@/types'
import type { Examination, Finding } from './examination'

const isDate = (value: unknown): boolean => !Number.isNaN(new Date(value as string).getTime())

export function examineMaintenance(state: AppState): Examination {
  const findings: Finding[] = []

  const checkEntry = (
    entry: MaintenanceEntry,
    index: number,
    gear: OwnedGearItem,
    ref: unknown,
  ): MaintenanceEntry => {
    if (!isRecord(entry)) return entry
    const name = `Owned gear "${ownedGearTitle(gear) || gear.id}" maintenance entry`
    const fields: Partial<MaintenanceEntry> = {}
    if (!entry.id) {
      fields.id = generateId()
      findings.push({
        issue: `${name} [${index}] missing ID`,
        repair: `Generate ID for maintenance entry [${index}] in owned gear ${ref}`,
        log: `Generated ID for maintenance entry in owned gear ${gear.id}`,
      })
    }
    if (!MAINTENANCE_TYPES.some((type) => type === entry.type)) {
      fields.type = 'other'
      findings.push({
        issue: `${name} has invalid type: ${entry.type}`,
        repair: `Set type to 'other' for maintenance entry in owned gear ${ref}`,
        log: `Fixed invalid maintenance type "${entry.type}" for owned gear ${gear.id}`,
      })
    }
    if (entry.due_date && !isDate(entry.due_date)) {
      fields.due_date = null
      fields._invalid_date = entry.due_date
      findings.push({
        issue: `${name} has invalid due_date: ${entry.due_date}`,
        repair: `Clear invalid due_date for maintenance entry in owned gear ${ref}`,
        log: `Cleared invalid due_date "${entry.due_date}" for owned gear ${gear.id}`,
      })
    }
    return Object.keys(fields).length ? { ...entry, ...fields } : entry
  }

  const ownedGear = mapList(list<OwnedGearItem>(state.ownedGear), (gear, position) => {
    if (!isRecord(gear) || !Array.isArray(gear.maintenance_schedule)) return gear
    const schedule = mapList(gear.maintenance_schedule, (entry, index) =>
      checkEntry(entry, index, gear, gear.id || position),
    )
    return schedule === gear.maintenance_schedule ? gear : { ...gear, maintenance_schedule: schedule }
  })
  return { findings, repaired: findings.length ? { ...state, ownedGear } : state }
}
