import { withPlaceOnDay } from '@/data/projects'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { datesOf } from './sheetValues'
import { siteOfDay } from './snapshotBuilder'

/** The sheet without what it says of its place in the same words as others. */
function withoutShared(sheet: CallSheet, others: readonly CallSheet[]): CallSheet {
  const { logistics = {} } = sheet
  const fields = Object.keys(logistics) as (keyof typeof logistics)[]
  const shared = fields.filter(
    (field) => logistics[field] && others.some((other) => other.logistics?.[field] === logistics[field]),
  )
  if (!shared.length) return sheet
  const emptied = Object.fromEntries(shared.map((field) => [field, '']))
  return { ...sheet, changedAt: nowIso(), logistics: { ...logistics, ...emptied } }
}

/**
 * Says where a day is shot. A new sheet takes the nearest hospital and the like from the one before, and often the place of
 * its day is chosen only then: what it shares with days at the old place goes, and what was written for it alone stays.
 */
export function withPlaceOfDay(project: Project, date: string, locationId: string): Project {
  const { shootSchedule, callSheets } = project
  if (!shootSchedule) return project
  const moved = { ...project, shootSchedule: withPlaceOnDay(shootSchedule, date, locationId) }
  const before = siteOfDay(project, date)
  if (!callSheets || siteOfDay(moved, date) === before) return moved
  const dayOf = (sheet: CallSheet) => datesOf(sheet)[0] ?? ''
  const left = callSheets.filter(
    (sheet) => dayOf(sheet) !== date && siteOfDay(moved, dayOf(sheet)) === before,
  )
  return {
    ...moved,
    callSheets: callSheets.map((sheet) => (dayOf(sheet) === date ? withoutShared(sheet, left) : sheet)),
  }
}
