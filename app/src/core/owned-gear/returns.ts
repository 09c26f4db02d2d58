import type { Changes } from '@/data/changes'
import {
  conditionOf,
  countUnits,
  isOwnedGearDeleted,
  itemIdOfUnit,
  itemIdsSince,
  partUnits,
  rejoinUnits,
  serialsOf,
  statusOf,
  type UnitChoice,
  withCondition,
  withoutCondition,
} from '@/data/owned-gear'
import { type DamageReport, damageReports } from '@/data/records/damageReports'
import { type GearCondition, type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { summarizeAllReturnConditions, unitBodyId } from '@/data/rental'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { hasLeftBooks, rejoinBooks, shareBooks } from '../assets'
import { addRecord, getRecord, getRecords, inOneStep, removeRecord, updateRecord } from '../records'
import { changeWearLog, updateOwnedGear } from '.'

const apart = { isAutomatic: true }

/** An own item that a return has found broken, or not at all. */
export interface FoundDamage {
  gearId: string
  condition: 'damaged' | 'missing'
  /** Which unit it is, where somebody knows it: by its serial number, and as the item's log names it. */
  unit?: { serial: string; logId: string }
  /** How many of its units, where nobody knows which. Without this, `unit` and `isPart` it is all of them. */
  count?: number
  /** Nobody has said yet how many of its units it is. */
  isPart?: boolean
  /** It is beyond repair, as somebody has written. */
  isDestroyed?: boolean
}

/** Devices that close the same return write one line. */
const conditionEntryId = (returnId: string, gearId: string) =>
  stableId(`condition after ${returnId} ${gearId}`)

/** Id of the wear that the return checklist of a project notes, which knows no units. */
export const projectWearId = (projectId: string, gearId: string) =>
  stableId(`return of ${projectId} ${gearId}`)

export const returnSeverities = { damaged: 'moderate', missing: 'severe' } as const

type WearEntry = NonNullable<OwnedGearItem['wear_log']>[number]

/** How bad the log of an item calls what a damage report says. */
const reportedSeverities = { minor: 'minor', major: 'severe', total_loss: 'severe' } as const

/** Whether the entry is of a unit, or a part of it, that a sub-rental has not brought back. */
function isOfLost({ source, componentId }: WearEntry): boolean {
  const rental = getRecord(rentalTransactions, source?.transactionId ?? '')
  const issues = rental ? summarizeAllReturnConditions(rental).perItem : []
  return issues.some(
    ({ condition, itemId, unitId, partId }) =>
      condition === 'missing' &&
      itemId === source?.itemId &&
      unitId === source?.unitId &&
      partId === (componentId ?? unitBodyId),
  )
}

/** The row itself, and those of its units that are items of their own by now. */
const idsWithUnits = ({ id, units_apart = [] }: OwnedGearItem): string[] => [
  id,
  ...units_apart.map((part) => part.id),
]

/** The items in whose logs a return may have noted what a report is about. */
export const listReportedRows = ({ affected_items = [] }: DamageReport): string[] =>
  getRecords(ownedGear).flatMap((item) =>
    idsWithUnits(item).some((id) => affected_items.includes(id)) ? item.id : [],
  )

/** The damage that a return notes, as bad as the report of the same return says, whichever was written first. */
export function asReported(
  gearId: string,
  entry: WearEntry,
  reports: readonly DamageReport[] = getRecords(damageReports),
): WearEntry {
  const rental = entry.source?.transactionId
  const isAbout = (report: DamageReport) => {
    const { project_id: projectId, damage_type, affected_items = [] } = report
    if (damage_type !== 'damaged') return false
    // This line stays with the row when the broken unit becomes an item of its own.
    if (entry.id === projectWearId(projectId, gearId)) return listReportedRows(report).includes(gearId)
    return (
      !!rental &&
      affected_items.includes(gearId) &&
      (projectId === `subrental:${rental}` ||
        getRecord(rentalTransactions, rental)?.linked_project_id === projectId)
    )
  }
  const known = reports.findLast((report) => report.severity && isAbout(report))?.severity
  const severity = known ? reportedSeverities[known] : entry.severity
  return severity === entry.severity || isOfLost(entry) ? entry : { ...entry, severity }
}

/** Notes what the return checklist of a project says. What a sub-rental of that project has noted stands there already. */
export const noteProjectReturn = (
  { id, name }: { id: string; name: string },
  found: readonly FoundDamage[],
): Changes =>
  inOneStep(() => {
    const rentals = new Set(
      getRecords(rentalTransactions).flatMap((rental) => (rental.linked_project_id === id ? rental.id : [])),
    )
    // Devices that note the same return write the same line.
    const { items = [], finalizedAt = nowIso() } = getRecord(projects, id)?.returnLists?.owned ?? {}
    for (const { gearId, condition } of found) {
      const log = getRecord(ownedGear, gearId)?.wear_log ?? []
      if (log.some(({ source }) => source?.transactionId && rentals.has(source.transactionId))) continue
      const entry = {
        id: projectWearId(id, gearId),
        date: items.find((item) => item.id === gearId)?.notedAt ?? finalizedAt,
        severity: returnSeverities[condition],
        description: name,
        componentId: null,
        source: { kind: 'return' as const },
      }
      changeWearLog(gearId, { add: [condition === 'damaged' ? asReported(gearId, entry) : entry] })
    }
  }, apart)

const takeBackWear = (projectId: string, found: readonly FoundDamage[]) => {
  for (const { gearId } of found) changeWearLog(gearId, { takeBack: [projectWearId(projectId, gearId)] })
}

/** Something has turned up. */
export const takeBackProjectReturn = (projectId: string, found: readonly FoundDamage[]): Changes =>
  inOneStep(() => {
    takeBackWear(projectId, found)
    takeBackCondition(projectId, found)
  }, apart)

/** Whether a report of a project that was handed in says that an item is gone. */
const isReportedGone = (projectId: string, gearId: string) =>
  getRecords(damageReports).some(
    ({ project_id, damage_type, status = 'draft', affected_items = [] }) =>
      project_id === projectId &&
      damage_type !== 'damaged' &&
      status !== 'draft' &&
      status !== 'voided' &&
      affected_items.includes(gearId),
  )

/** The return is open again. What was reported stolen is still gone. */
export const reopenProjectReturn = (projectId: string, found: readonly FoundDamage[]): Changes =>
  inOneStep(() => {
    takeBackWear(projectId, found)
    takeBackCondition(
      projectId,
      found.map((damage) => {
        const { gearId } = damage
        return isReportedGone(projectId, gearId) ? { gearId } : damage
      }),
    )
  }, apart)

/** The units of an item that damage reports of a job have made items of their own. */
function reportedUnits({ units_apart = [] }: OwnedGearItem, jobId: string) {
  const reports = getRecords(damageReports).filter(
    ({ project_id, subrental_id }) => project_id === jobId || subrental_id === jobId,
  )
  return units_apart.filter(({ since }) => reports.some(({ id }) => id === since))
}

const sumOfUnits = (parts: readonly { count: number }[]) => parts.reduce((sum, { count }) => sum + count, 0)

/** The ids of `count` units that a project has lost or broken, noted by its return or by a report before that. */
export function itemIdsAfter(item: OwnedGearItem, projectId: string, count: number): string[] {
  const reported = reportedUnits(item, projectId)
  const ids = reported.map(({ id }) => id)
  return sumOfUnits(reported) < count ? [...ids, ...itemIdsSince(item, projectId)] : ids
}

/** Whether the whole item is missing, and somebody has said so before. */
export const isKnownLost = (item: OwnedGearItem, { condition }: Pick<FoundDamage, 'condition'>): boolean =>
  condition === 'missing' && statusOf(item) === 'lost'

/**
 * What a return has found, without units that were reported before the gear came back: their condition is known, and the
 * row that they came from is fine.
 */
export const withoutReported = (jobId: string, found: readonly FoundDamage[]): FoundDamage[] =>
  found.flatMap((damage) => {
    const { gearId, unit, count = 1 } = damage
    const item = getRecord(ownedGear, gearId)
    if (item && isKnownLost(item, damage)) return []
    if (!item?.units_apart?.length) return damage
    if (unit) return itemIdOfUnit(gearId, unit.serial, getRecords(ownedGear)) === gearId ? damage : []
    const reported = sumOfUnits(reportedUnits(item, jobId))
    return reported < count ? { ...damage, count: count - reported } : []
  })

/** An item, or some of its units, whose condition is asked for. */
export interface AskedGear {
  key: string
  item: OwnedGearItem
  damage: FoundDamage
  /** Missing where the whole item is meant. */
  units?: UnitChoice
  /** The serial numbers among which a person says which unit it is, where nobody knows that yet. */
  choices?: readonly string[]
  /** The most units it may be, where a person says how many. */
  most?: number
}

/** Each unit with a serial number is asked about by itself: it may be another that is lost. */
export const listAskedGear = (found: readonly FoundDamage[]): AskedGear[] =>
  found.flatMap((damage, index): AskedGear[] => {
    const { gearId, unit, isPart } = damage
    const item = getRecord(ownedGear, gearId)
    if (!item) return []
    const units = countUnits(item)
    const count = damage.count ?? (isPart ? 1 : units)
    const asked = { key: `${gearId} ${unit?.serial || index}`, item, damage }
    if (unit) return [{ ...asked, units: { serials: [unit.serial], logIds: [unit.logId], count: 1 } }]
    if (count >= units) return [asked]
    const serials = serialsOf(item)
    if (!serials.length) return [{ ...asked, units: { serials, count }, ...(isPart && { most: units }) }]
    return Array.from({ length: count }, (_, place) => ({
      ...asked,
      key: `${asked.key} ${place}`,
      units: { serials: serials.slice(place, place + 1), count: 1 },
      choices: serials,
    }))
  })

export interface StateAfterReturn {
  gearId: string
  to: GearCondition
  /** The item is gone: nobody can be given it any more. */
  isLost: boolean
  /** Some of its units, which become an item of their own; `key` names them on each device alike. */
  units?: UnitChoice & { key: string }
}

/** Answers the id of the item that has the new condition. */
function partFrom(returnId: string, { gearId, to, isLost, units }: StateAfterReturn): string {
  const item = getRecord(ownedGear, gearId)
  if (!item || !units) return gearId
  const id = stableId(`units after ${returnId} ${units.key}`)
  if (getRecord(ownedGear, id)) return id
  if (countUnits(item) <= units.count || (!isLost && to === conditionOf(item))) return gearId
  const { rest, apart: unitsApart } = partUnits(item, { ...units, id, since: returnId })
  updateOwnedGear([gearId], () => rest)
  addRecord(ownedGear, unitsApart, apart)
  shareBooks(item, unitsApart)
  return id
}

/** Notes in which condition items are since a return. Said once more, it changes the same line of their log. */
export const setConditionAfter = (returnId: string, states: readonly StateAfterReturn[]): Changes =>
  inOneStep(() => {
    for (const state of states) {
      const { gearId, to, isLost } = state
      updateOwnedGear([partFrom(returnId, state)], (item): OwnedGearItem => {
        const since = conditionEntryId(returnId, gearId)
        return { ...item, ...withCondition(item, to, { since }), ...(isLost && { status: 'lost' }) }
      })
    }
  }, apart)

/** Reports go on to name the units, which are known by their serial numbers from now on. */
function renameInReports(id: string, gearId: string, serials: readonly string[]): void {
  for (const report of getRecords(damageReports)) {
    const { affected_items = [], affected_serials = [] } = report
    if (!affected_items.includes(id)) continue
    updateRecord(
      damageReports,
      report.id,
      {
        affected_items: [...new Set(affected_items.map((known) => (known === id ? gearId : known)))],
        affected_serials: [...new Set([...affected_serials, ...serials])],
      },
      apart,
    )
  }
}

/** The item as it was before a return, or a report, found it broken or gone. */
function restored(
  item: OwnedGearItem,
  { returnId, gearId, condition }: Partial<FoundDamage> & { returnId: string; gearId: string },
): OwnedGearItem {
  const before = withoutCondition(item, conditionEntryId(returnId, gearId))
  const isFound = condition === 'missing' && item.status === 'lost'
  return isFound ? { ...before, status: 'available' } : before
}

/**
 * Puts units back that a return has made an item of their own. One that somebody has deleted since stays so, and one that
 * has left the books stays an item of its own: the others go on losing their value.
 */
function rejoin(returnId: string, found: Partial<FoundDamage> & { gearId: string }): void {
  const { gearId } = found
  for (const { id, since } of getRecord(ownedGear, gearId)?.units_apart ?? []) {
    const unitsApart = getRecord(ownedGear, id)
    if (since !== returnId || !unitsApart || isOwnedGearDeleted(unitsApart)) continue
    if (hasLeftBooks(id)) {
      updateOwnedGear([id], (item) => restored(item, { ...found, returnId }))
      continue
    }
    updateOwnedGear([gearId], (item) => rejoinUnits(item, unitsApart))
    renameInReports(id, gearId, serialsOf(unitsApart))
    rejoinBooks(gearId, id)
    removeRecord(ownedGear, id, apart)
  }
}

/** Takes back what a return has made of own items, whether or not anything was found of them. */
export const takeBackCondition = (returnId: string, found: readonly Partial<FoundDamage>[]): Changes =>
  inOneStep(() => {
    for (const { gearId = '', condition } of found) {
      const damage = { gearId, ...(condition && { condition }) }
      rejoin(returnId, damage)
      updateOwnedGear([gearId], (item) => restored(item, { ...damage, returnId }))
    }
  }, apart)
