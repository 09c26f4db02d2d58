/*
 * Words how exports and imports ended, and tells of mailed files that were refused. For exports
 * and imports, `success` and the kind of file choose the text, and a stored `error` takes the
 * place of the general failure message. The map at the end ties each function to its notification
 * type for `wordingOf`.
 */
import type { Speech, Wording } from './speech'

/**
 * `error` is read only when `success` is false. It is shown as stored, so unlike the title it
 * doesn't follow the reader's language.
 */
interface Result {
  projectId?: string
  projectName?: string
  success: boolean
  /** What went wrong, in the words of the moment. */
  error?: string
}

export interface ExportResult extends Result {
  exportType: 'pdf' | 'backup'
}

function exported(
  { t }: Speech,
  { exportType, projectName: project = '', success, error }: ExportResult,
): Wording {
  // Backups are settled here, success or not. Any other `exportType` is worded as a PDF below.
  if (exportType === 'backup') {
    return success
      ? {
          title: t('notifications.told.backup.done', 'Backup created successfully'),
          message: t('notifications.told.backup.doneText', 'Your data has been backed up successfully.'),
        }
      : {
          title: t('notifications.told.backup.failed', 'Backup failed'),
          message:
            error || t('notifications.told.backup.failedText', 'Failed to create backup. Please try again.'),
        }
  }
  return success
    ? {
        title: t('notifications.told.pdf.done', 'PDF exported successfully'),
        message: t('notifications.told.pdf.doneText', '"{project}" has been exported as PDF.', { project }),
      }
    : {
        title: t('notifications.told.pdf.failed', 'PDF export failed'),
        message: error || t('notifications.told.pdf.failedText', 'Failed to export PDF. Please try again.'),
      }
}

export interface ImportResult extends Result {
  importType: 'project' | 'backup'
  itemCount?: number
}

function imported({ t, tPlural }: Speech, event: ImportResult): Wording {
  const { importType, itemCount: count, projectName: project = '', success, error } = event
  const isBackup = importType === 'backup'
  // Failure comes first, so neither the count nor the project's name is used for it. Both kinds
  // share the fallback message and differ only in the title.
  if (!success) {
    return {
      title: isBackup
        ? t('notifications.told.import.restoreFailed', 'Backup restore failed')
        : t('notifications.told.import.failed', 'Project import failed'),
      message: error || t('notifications.told.import.failedText', 'Import failed. Please try again.'),
    }
  }
  if (isBackup) {
    return {
      title: t('notifications.told.import.restored', 'Backup restored successfully'),
      message: t('notifications.told.import.restoredText', 'Your backup has been restored successfully.'),
    }
  }
  // Only an undefined count means unknown: 0 still reads "imported with 0 items". Both English
  // forms are alike, but going through `tPlural` lets a translation tell them apart. It is handed
  // `count` separately, so the variables hold just the project.
  return {
    title: t('notifications.told.import.done', 'Project imported successfully'),
    message:
      count === undefined
        ? t('notifications.told.import.doneText', '"{project}" has been imported successfully.', { project })
        : tPlural(
            'notifications.told.import.items',
            count,
            {
              one: '"{project}" imported with {count} items.',
              other: '"{project}" imported with {count} items.',
            },
            { project },
          ),
  }
}

/** Files of a mail to the private address for invoices, none of which the server kept. */
export interface MailedFileRefused {
  files: readonly string[]
  sender: string
}

/**
 * All names share one pair of quotation marks, joined by commas: two files read “a.exe, b.html”.
 */
const mailedFileRefused = ({ t }: Speech, { files, sender }: MailedFileRefused): Wording => ({
  title: t('notifications.told.mailedFile.title', 'A mailed invoice wasn’t kept'),
  message: t(
    'notifications.told.mailedFile.text',
    '“{files}” from {sender} may be harmful. Ask for a clean copy.',
    { files: files.join(', '), sender },
  ),
})

/**
 * The keys are stored notification types and must match them exactly, or `wordingOf` falls back to
 * the stored words.
 */
export const resultWords = { export: exported, import: imported, mailed_file: mailedFileRefused }
