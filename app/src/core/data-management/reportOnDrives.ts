import { buildDayFolders } from '@/data/folder-templates'
import { addFile } from '@/data/offloads/services/addFile'
import { findDirectory, permitDirectory } from '@/data/offloads/services/directories'
import { makeDocument } from '@/data/pdf'
import { type DataProjectDrive, dataProjects } from '@/data/records/dataProjects'
import type { ShootingDay } from '@/data/records/shootingDays'
import { reportError } from '@/shared/services/logger'
import { getRecord } from '../records'
import { findFolderTemplate } from './folderTemplates'
import { collectShootingReport } from './reportPaper'

interface ReportPlace {
  drives: readonly DataProjectDrive[]
  /** The folder of the report, from the root of each drive. */
  folder: readonly string[]
}

/** Where the report of a day lies beside its cards; null without drives, or where its template has no such folder. */
export function reportPlaceOf(day: ShootingDay): ReportPlace | null {
  const dataProject = getRecord(dataProjects, day.dataProjectId)
  const template = findFolderTemplate(day.templateId ?? '')
  if (!dataProject?.drives.length || !template) return null
  const folders = buildDayFolders(template.tree, day, dataProject.name)
  return folders.ok && folders.reports ? { drives: dataProject.drives, folder: folders.reports } : null
}

/** Answers the names of the drives that have it now, and of those that don't. Call it right after a click. */
export async function saveReportOnDrives(
  day: ShootingDay,
  { drives, folder }: ReportPlace,
  locale: string,
): Promise<{ saved: string[]; missing: string[] }> {
  // First all questions: a browser asks only as long as it remembers the click.
  const handles = new Map<DataProjectDrive, FileSystemDirectoryHandle>()
  for (const drive of drives) {
    const handle = await findDirectory(drive.handleId).catch(() => undefined)
    if (handle && (await permitDirectory(handle, 'readwrite').catch(() => false))) handles.set(drive, handle)
  }
  const saved: string[] = []
  if (handles.size) {
    const { data, fileName } = collectShootingReport(day)
    const pdf = await makeDocument('shootingDayReport', locale, data)
    for (const [{ label }, handle] of handles) {
      try {
        await addFile(handle, folder, `${fileName}.pdf`, pdf)
        saved.push(label)
      } catch (error) {
        reportError({ message: 'A report was not written to a drive', source: 'saveReportOnDrives', error })
      }
    }
  }
  return { saved, missing: drives.flatMap(({ label }) => (saved.includes(label) ? [] : label)) }
}
