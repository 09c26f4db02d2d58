import { makeDocument, type PdfDocuments } from '@/data/pdf'
import { dataProjects } from '@/data/records/dataProjects'
import { preferences } from '@/data/records/preferences'
import type { SentReport, ShootingDay } from '@/data/records/shootingDays'
import { reportFileName, sessionToSdrInput } from '@/data/shooting-reports'
import {
  removeReports,
  reportPathOf,
  uploadShootingReport,
} from '@/data/shooting-reports/services/uploadShootingReport'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { stableStringify } from '@/shared/utils/stableStringify'
import { findProject } from '../projects'
import { getRecord, getSingle } from '../records'
import { copiedFolders } from './copiedFolders'
import { withoutEmptyCards } from './filledCards'
import { updateShootingDay } from './shootingDays'

/**
 * A copied card keeps its folder when its label is corrected, and another card may have the old one now: then the report says
 * which folder has which.
 */
function withFolderNames(day: ShootingDay): ShootingDay {
  const { own } = copiedFolders(day, [day])
  const isCorrected = day.cards.some(({ id, cardLabel }) => own[id] && own[id].cardLabel !== cardLabel)
  if (!isCorrected) return day
  const cards = day.cards.map((card) => {
    const sourcePath = card.sourcePath || own[card.id]?.folder.at(-1)
    return sourcePath ? { ...card, sourcePath } : card
  })
  return { ...day, cards }
}

/** The report of a day for `exportDocument`, under the name that its file gets. */
export function collectShootingReport(day: ShootingDay): {
  data: PdfDocuments['shootingDayReport']
  fileName: string
} {
  const dataProject = getRecord(dataProjects, day.dataProjectId)
  const project = findProject(dataProject?.dashboardProjectId ?? '')
  const session = sessionToSdrInput(withFolderNames(withoutEmptyCards(day)), dataProject, {
    projectName: project?.name,
    client: project?.client,
  })
  return {
    data: { session, cameraColors: getSingle(preferences).cameraColors },
    fileName: reportFileName(session),
  }
}

const stateOf = (day: ShootingDay) => stableId(stableStringify(collectShootingReport(day).data.session) ?? '')

/** The link of a day's report. That of a copied day belongs to the day it was copied from. */
export function sentReportOf(day: ShootingDay): (SentReport & { isOutdated: boolean }) | null {
  const { id, dataProjectId, sentReport } = day
  if (!sentReport?.url.endsWith(reportPathOf(dataProjectId, id))) return null
  return { ...sentReport, isOutdated: sentReport.state !== stateOf(day) }
}

/** Makes the report anew, and puts it where whoever has its address can read it. */
export async function sendShootingReport(day: ShootingDay, locale: string): Promise<void> {
  const { data } = collectShootingReport(day)
  const pdf = await makeDocument('shootingDayReport', locale, data)
  const { url } = await uploadShootingReport(pdf, day.dataProjectId, day.id)
  updateShootingDay(day.id, { sentReport: { url, at: nowIso(), state: stateOf(day) } })
}

export async function withdrawShootingReport({ id, dataProjectId }: ShootingDay): Promise<void> {
  await removeReports(reportPathOf(dataProjectId, id))
  updateShootingDay(id, { sentReport: null })
}
