/*
 * Tells how exports, imports and mailed files ended. Exports and imports pass no id, whereas a
 * refused file takes its id from the mail, so telling it again repeats that id.
 */
import type { ExportResult, ImportResult, MailedFileRefused } from '../words/results'
import { tell } from './tell'

/** Who asked for a file has seen how it ended, unless it failed while they were elsewhere. */
const wasSeen = (success: boolean) => success || document.visibilityState === 'visible'

/**
 * Visibility is checked at the moment of telling: a failure in a hidden page stays unread, and one
 * in view is read at once.
 */
export function notifyExportResult(event: ExportResult) {
  const { projectId, projectName = '', exportType, success, error } = event
  return tell('export', event, {
    projectId,
    projectName,
    read: wasSeen(success),
    metadata: { exportType, success, error },
  })
}

export function notifyImportResult(event: ImportResult) {
  const { projectId, projectName = '', importType, itemCount, success, error } = event
  return tell('import', event, {
    projectId,
    projectName,
    read: wasSeen(success),
    metadata: { importType, success, itemCount, error },
  })
}

export const notifyMailedFileRefused = (mailId: string, event: MailedFileRefused) =>
  tell('mailed_file', event, { id: `mailed_file_${mailId}`, metadata: { route: '/accounting/expenses' } })
