import { findProject } from '@/core/projects'
import {
  type CameraLogFilter,
  cameraLogFilterWords,
  findCameraReportCredits,
  findDoubledTakes,
  groupCameraLogsByRoll,
  resolveCameraLogColumns,
} from '@/data/camera-logs'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { useTranslation } from '@/i18n'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import { buildCsv, csvBlob } from '@/shared/utils/io/buildCsv'
import { toSafeFileName } from '@/shared/utils/io/fileName'

/**
 * A tint such as "+4 G" or a diopter such as "+1/2", as other programs take it: with its sign it would get an apostrophe,
 * which keeps formulas from running. Only a plain number may begin with a hyphen.
 */
function withoutFormula(value: string): string {
  const [, sign, amount, unit = ''] = /^\s*([+-])\s*(\d+(?:[.,/]\d+)?)(\s*\p{L}+)?\s*$/u.exec(value) ?? []
  if (!amount) return value
  const minus = unit || amount.includes('/') ? '−' : '-'
  return `${sign === '-' ? minus : ''}${amount.replace(',', '.')}${unit}`
}

/** The camera report as paper, and as a table for labs and post houses. */
export function useCameraLogFiles(projectId: string) {
  const { t, locale } = useTranslation()
  const { progress, exportPdf } = useDocumentExport()
  const isExporting = progress !== null
  /** A part of the takes says so in the name of its file, or it would pass for the whole report. */
  const partOf = (filter: CameraLogFilter) => cameraLogFilterWords(filter, t, locale).join(' ')

  return {
    isExporting,
    savePdf: async (rows: CameraLogRow[], filter: CameraLogFilter) => {
      const project = findProject(projectId)
      if (!project || isExporting) return
      const { name, client, cameraLogView } = project
      await exportPdf(
        'cameraReport',
        {
          project: name,
          client,
          credits: findCameraReportCredits(project, t),
          // As long as nobody chose columns, all that was filled in is worth printing.
          columns: resolveCameraLogColumns(cameraLogView)
            .filter(({ visible }) => visible || !cameraLogView?.visible)
            .map(({ id, label, defaultVisible }) => ({ id, label, defaultVisible })),
          rows,
          doubled: [...findDoubledTakes(project.cameraLogs)],
          filter,
        },
        paperFileName(project, `${t('cameraLogs.pdf.title', 'Camera report')} ${partOf(filter)}`.trim()),
        { failed: t('cameraLogs.pdf.failed', 'The camera report was not made. Try again.') },
      )
    },
    saveTable: async (rows: CameraLogRow[], filter: CameraLogFilter) => {
      const project = findProject(projectId)
      if (!project) return
      const columns = resolveCameraLogColumns(project.cameraLogView)
      const inOrder = groupCameraLogsByRoll(rows).flatMap(({ cameras }) =>
        cameras.flatMap(({ rolls }) => rolls.flatMap((roll) => roll.rows)),
      )
      const doubled = findDoubledTakes(project.cameraLogs)
      // A column of its own: other programs read the number of a take as it stands.
      const hasDoubled = inOrder.some(({ id }) => doubled.has(id))
      const table = buildCsv(
        [
          ...columns.map(({ id, label }) => t(`cameraLogs.columns.${id}`, label)),
          ...(hasDoubled ? [t('cameraLogs.doubled', 'Number twice')] : []),
        ],
        inOrder.map((row) => [
          ...columns.map(({ id }) => {
            return id === 'circled' ? (row.circled ? 'x' : '') : withoutFormula(row[id] ?? '')
          }),
          ...(hasDoubled ? [doubled.has(row.id) ? 'x' : ''] : []),
        ]),
      )
      try {
        const parts = [toSafeFileName(project.name ?? '', 'kelvora'), 'camera-logs', partOf(filter)]
        await exportFile(csvBlob(table), `${toSafeFileName(parts.filter(Boolean).join('-'))}.csv`)
      } catch (error) {
        reportError({ message: 'The table of takes was not saved', error, source: 'useCameraLogFiles' })
        showToast({ type: 'error', message: t('cameraLogs.notSaved', 'The table was not saved. Try again.') })
      }
    },
  }
}
