import { findShootDay, listShootingDays } from '@/data/projects'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { generateId } from '@/shared/utils/generateId'
import type { Project } from '@/types'
import { datesOf } from './sheetValues'
import { placeOfDay } from './snapshotBuilder'

/** The first shooting day from today on that has no sheet yet; else the next one, or today. */
export function nextSheetDate(project: Project, today: string): string {
  const taken = new Set((project.callSheets ?? []).flatMap(datesOf))
  const coming = listShootingDays(project).filter((day) => day >= today)
  return coming.find((day) => !taken.has(day)) ?? coming[0] ?? today
}

/** The sheet from which a new one takes what stays the same: the last one before its day. */
function previousSheet(project: Project, date: string): CallSheet | undefined {
  const dayOf = (sheet: CallSheet) => datesOf(sheet)[0] ?? ''
  const sheets = (project.callSheets ?? []).toSorted((a, b) => (dayOf(a) < dayOf(b) ? -1 : 1))
  return sheets.findLast((sheet) => dayOf(sheet) <= date) ?? sheets[0]
}

/** A sheet for a day. What held on the last one and rarely changes overnight is there already. */
export function newCallSheet(
  project: Project,
  date: string,
  { language, titleOf }: { language: string; titleOf: (number: number) => string },
): CallSheet {
  const last = previousSheet(project, date)
  const lastDate = last && datesOf(last)[0]
  const isSamePlace = lastDate
    ? placeOfDay(project, lastDate)?.address === placeOfDay(project, date)?.address
    : false
  const number = findShootDay(project, date)?.day ?? (project.callSheets?.length ?? 0) + 1
  const { producedBy, directedBy, callTime } = last?.header ?? {}
  return {
    id: generateId(),
    title: titleOf(number),
    date,
    pdfLanguage: last?.pdfLanguage ?? language,
    header: { producedBy, directedBy, callTime },
    schedule: {
      ...last?.schedule,
      departmentCallTimes: (last?.schedule?.departmentCallTimes ?? []).map((row) => ({
        ...row,
        id: generateId(),
      })),
    },
    ...(last && {
      hotel: last.hotel,
      catering: last.catering,
      enabledSections: last.enabledSections,
      keyContactIds: last.keyContactIds,
      redactPersonalData: last.redactPersonalData,
      ...(isSamePlace && { logistics: last.logistics, safetyAssessment: last.safetyAssessment }),
    }),
  }
}

/** The same sheet once more, for a change that not everybody gets. */
export const copyCallSheet = (sheet: CallSheet, title: string): CallSheet => {
  const { published, ...rest } = structuredClone(sheet)
  return { ...rest, id: generateId(), title }
}
