import { findSchedulePeriodForDate, withPlaceOnDay } from '@/data/projects'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { toIsoDay } from '@/shared/utils/dates'
import { isEqual } from '@/shared/utils/difference'
import { nowIso } from '@/shared/utils/plain'
import { mapList } from '@/shared/utils/shape'
import type { Project } from '@/types'
import { datesOf } from './sheetValues'
import { siteOfDay } from './snapshotBuilder'

type Logistics = NonNullable<CallSheet['logistics']>

const dayOf = (sheet: CallSheet) => datesOf(sheet)[0] ?? ''

const isShot = (project: Project, date: string) =>
  findSchedulePeriodForDate(project, date, ['shooting']) !== null

interface Move {
  /** The sites of both places. */
  from: string | undefined
  to: string | undefined
  /** Sheets of other days at the place that the sheet leaves. */
  old: readonly CallSheet[]
  /** A sheet of another day at the new place. */
  there: CallSheet | undefined
  keepsOwn: boolean
}

/** The sheet as if its place had been known when it was begun. Where it has been there before, it says the same again. */
function atNewPlace(sheet: CallSheet, { from, to, old, keepsOwn, ...move }: Move): CallSheet {
  const { _placeBefore, ...written } = sheet
  const { logistics = {}, safetyAssessment = {} } = written
  const isBack = _placeBefore !== undefined && _placeBefore.site === to
  const there = isBack ? _placeBefore : move.there
  const fields = Object.keys({ ...logistics, ...there?.logistics }) as (keyof Logistics)[]
  const isOwn = (field: keyof Logistics) =>
    keepsOwn && !!logistics[field] && old.every((other) => other.logistics?.[field] !== logistics[field])
  const textOf = (field: keyof Logistics) => (isOwn(field) ? logistics : there?.logistics)?.[field] ?? ''
  const isOwnAssessment =
    Object.keys(safetyAssessment).length > 0 &&
    old.every((other) => !isEqual(other.safetyAssessment, safetyAssessment))
  const assessment = isOwnAssessment ? safetyAssessment : (there?.safetyAssessment ?? {})
  const isSame =
    fields.every((field) => textOf(field) === (logistics[field] ?? '')) &&
    isEqual(assessment, safetyAssessment)
  if (isSame) return sheet
  const saysAnything = Object.values(logistics).some(Boolean) || Object.keys(safetyAssessment).length > 0
  const left = saysAnything && from ? { site: from, logistics, safetyAssessment } : !isBack && _placeBefore
  return {
    ...written,
    changedAt: nowIso(),
    logistics: Object.fromEntries(fields.map((field) => [field, textOf(field)])),
    safetyAssessment: assessment,
    ...(left && { _placeBefore: left }),
  }
}

/**
 * Lets the sheets follow days that have got another place, or their papers would send people to the hospital of the old one.
 * `keepsOwn`: what was written for a sheet alone stays. Without it, days that are over keep their whole sheet: a period that
 * changes in the calendar may have begun long ago.
 */
export function withSheetsAtNewPlaces(before: Project, after: Project, keepsOwn = false): Project {
  const { callSheets = [] } = after
  const today = toIsoDay(new Date())
  const next = mapList(callSheets, (sheet) => {
    const date = dayOf(sheet)
    if (!keepsOwn && date < today) return sheet
    const oldSite = siteOfDay(before, date)
    const site = siteOfDay(after, date)
    if (site === oldSite || !isShot(before, date) || !isShot(after, date)) return sheet
    const others = callSheets.filter((other) => dayOf(other) !== date)
    return atNewPlace(sheet, {
      from: oldSite,
      to: site,
      old: others.filter((other) => siteOfDay(before, dayOf(other)) === oldSite),
      there: others.findLast(
        (other) => siteOfDay(before, dayOf(other)) === site && siteOfDay(after, dayOf(other)) === site,
      ),
      keepsOwn,
    })
  })
  return next === callSheets ? after : { ...after, callSheets: next }
}

/** A sheet that moves to another day says nothing of the place of its old one. */
export function withoutPlaceOfOldDay(sheet: CallSheet, project: Project, date: string): CallSheet {
  const before = dayOf(sheet)
  const oldSite = siteOfDay(project, before)
  const site = siteOfDay(project, date)
  if (site === oldSite || !isShot(project, before) || !isShot(project, date)) return sheet
  const others = (project.callSheets ?? []).filter(({ id }) => id !== sheet.id)
  const sheetsAt = (wanted: string | undefined) =>
    others.filter((other) => siteOfDay(project, dayOf(other)) === wanted)
  return atNewPlace(sheet, {
    from: oldSite,
    to: site,
    old: sheetsAt(oldSite),
    there: sheetsAt(site).at(-1),
    keepsOwn: true,
  })
}

/**
 * Says where a day is shot. A new sheet takes the nearest hospital and the like from the one before, and often the place of
 * its day is chosen only then, when somebody has written more for it.
 */
export function withPlaceOfDay(project: Project, date: string, locationId: string): Project {
  const { shootSchedule } = project
  if (!shootSchedule) return project
  const moved = { ...project, shootSchedule: withPlaceOnDay(shootSchedule, date, locationId) }
  return withSheetsAtNewPlaces(project, moved, true)
}
