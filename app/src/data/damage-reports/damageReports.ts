import { itemIdOfUnit, itemIdsSince, serialsOf } from '@/data/owned-gear'
import type { DamageReport } from '@/data/records/damageReports'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { toDatetimeLocalValue, toIsoDay } from '@/shared/utils/dates'
import { generateId } from '@/shared/utils/generateId'
import { underscored } from '@/shared/utils/io/fileName'
import { isRecord, nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { damageReportStatuses, damageSeverities, damageTypes } from './kinds'

export const mostPhotos = 10
export const mostAffectedItems = 100
export const textLimits = { description: 5000, location: 200, witnesses: 1000 } as const

const subrentalStart = 'subrental:'

/** What a report of a sub-rental names where that belongs to no project. */
export const projectOfSubrental = (subrentalId: string): string => subrentalStart + subrentalId

/** What a report names of gear that was on no project and not rented, such as in the store between two jobs. */
export const noProject = 'none'

interface NewDamageReport {
  projectId?: string | null
  subrentalId?: string | null
}

export function createDamageReport({ projectId, subrentalId }: NewDamageReport): DamageReport {
  if (!projectId || typeof projectId !== 'string')
    throw new Error('projectId is required to create a damage report')
  const now = nowIso()
  return {
    id: `dmg_${generateId()}`,
    project_id: projectId,
    subrental_id: subrentalId || null,
    incident_date: now,
    location: '',
    description: '',
    damage_type: 'damaged',
    severity: 'minor',
    affected_items: [],
    photos: [],
    witnesses: '',
    responsible_party: '',
    witness_contact_ids: [],
    responsible_contact_id: null,
    police_report_number: '',
    estimated_repair_cost: null,
    currency: 'EUR',
    status: 'draft',
    created_at: now,
    updated_at: now,
    created_by: null,
  }
}

/** Two devices may report the same row of a return checklist, which stays on each: both give this id. */
export const reportIdOfRow = (projectId: string, rowId: string): string =>
  `dmg_${stableId(`return:${projectId}/${rowId}`)}`

/** How bad a loss is, by what it costs to buy the gear again. */
export function severityOfLoss(replacementCost: number): DamageReport['severity'] {
  if (replacementCost < 500) return 'minor'
  return replacementCost < 5000 ? 'major' : 'total_loss'
}

const isOneOf = (known: readonly string[], value: unknown) =>
  typeof value === 'string' && known.includes(value)
const isText = (value: unknown): value is string => typeof value === 'string'
const tooMany = (list: unknown, most: number) => Array.isArray(list) && list.length > most

/** What is wrong with a report, for the log and other programs, so in English. */
export function validateDamageReport(report: unknown): { valid: boolean; errors: string[] } {
  if (!isRecord(report)) return { valid: false, errors: ['Report must be an object'] }
  const { id, project_id, damage_type, severity, status, photos, affected_items } = report
  const cost = report.estimated_repair_cost
  const tooLong = (['description', 'location', 'witnesses'] as const).map((field) => {
    const value = report[field]
    const name = field.charAt(0).toUpperCase() + field.slice(1)
    return (
      isText(value) && value.length > textLimits[field] && `${name} exceeds ${textLimits[field]} characters`
    )
  })
  const errors = [
    (!isText(id) || !id) && 'Missing or invalid id',
    (!isText(project_id) || !project_id) && 'Missing or invalid project_id',
    !isOneOf(damageTypes, damage_type) && `Invalid damage_type: ${damage_type}`,
    !isOneOf(damageSeverities, severity) && `Invalid severity: ${severity}`,
    !isOneOf(damageReportStatuses, status) && `Invalid status: ${status}`,
    ...tooLong,
    tooMany(photos, mostPhotos) && `Maximum ${mostPhotos} photos allowed`,
    tooMany(affected_items, mostAffectedItems) && `Maximum ${mostAffectedItems} affected items allowed`,
    cost !== undefined &&
      cost !== null &&
      !(typeof cost === 'number' && cost >= 0) &&
      'estimated_repair_cost must be a non-negative number',
  ].filter((error) => error !== false)
  return { valid: !errors.length, errors }
}

/** The day on which it happened, by the clocks of this place: for the insurer that one counts. */
export const dayOfIncident = ({ incident_date }: Pick<DamageReport, 'incident_date'>): string =>
  toDatetimeLocalValue(incident_date).slice(0, 10) || toIsoDay()

/** "Damage_Report_2026-03-09_Signature_Prime_47". */
export const damageReportFileName = (date: string | undefined, gear: string | undefined): string =>
  ['Damage_Report', (date || nowIso()).slice(0, 10), underscored(gear)].filter(Boolean).join('_')

/** Of an item's serial numbers those that a report is about. */
export function affectedSerialsOf(
  { affected_serials = [] }: Pick<DamageReport, 'affected_serials'>,
  serials: readonly string[],
): readonly string[] {
  const named = serials.filter((serial) => affected_serials.includes(serial))
  return named.length ? named : serials
}

/** How many units of an item were hit, as far as somebody has said which. */
export const unitsHitOf = (
  { affected_serials = [] }: Pick<DamageReport, 'affected_serials'>,
  serials: readonly string[],
): number => Math.max(1, serials.filter((serial) => affected_serials.includes(serial)).length)

/**
 * The own gear that a report names. Units that were broken or lost may be an item of their own since it was written,
 * also those that somebody named only when it was handed in.
 */
export const affectedItemsOf = (
  {
    id: reportId,
    affected_items = [],
    affected_serials = [],
  }: Pick<DamageReport, 'id' | 'affected_items' | 'affected_serials'>,
  register: readonly OwnedGearItem[],
): string[] => [
  ...new Set(
    affected_items.flatMap((id) => {
      const item = register.find((known) => known.id === id)
      if (!item?.units_apart?.length) return id
      const own = serialsOf(item)
      const isStillThere = affected_serials.some((serial) => own.includes(serial))
      const named = affected_serials.map((serial) => itemIdOfUnit(id, serial, register))
      const moved = [...named, ...itemIdsSince(item, reportId)].filter((other) => other !== id)
      return isStillThere || !moved.length ? [id, ...moved] : moved
    }),
  ),
]

/** The reports of a project with all its sub-rentals, or of one sub-rental. */
export const reportsOf = (
  reports: readonly DamageReport[],
  { projectId, subrentalId }: { projectId?: string | null | undefined; subrentalId?: string | undefined },
): DamageReport[] =>
  reports.filter(({ project_id, subrental_id }) =>
    subrentalId ? subrental_id === subrentalId : project_id === projectId,
  )
