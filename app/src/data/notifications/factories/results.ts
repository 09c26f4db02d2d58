import { notificationAddHandler } from '@/shared/services/notificationAddHandler'
import type { ExportResult, ImportResult, MailedFileRefused } from '../words/results'
import { tell } from './tell'

/** Who asked for a file has seen how it ended, unless it failed while they were elsewhere. */
const wasSeen = (success: boolean) => success || document.visibilityState === 'visible'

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

const looks = {
  success: { icon: 'check', color: 'green' },
  error: { icon: 'x', color: 'red' },
  info: { icon: 'info', color: 'blue' },
  warning: { icon: 'warning', color: 'orange' },
} as const

interface ToastNotice {
  title: string
  message: string
  toastType?: keyof typeof looks
  /** How long the toast stays, in milliseconds; 0 for good. */
  duration?: number
  projectId?: string
  projectName?: string
}

export const notifyToast = ({ toastType = 'info', duration = 4000, ...texts }: ToastNotice) =>
  notificationAddHandler({
    ...texts,
    type: 'toast',
    metadata: { toastType, duration, ephemeral: true, ...looks[toastType], autoDismiss: duration > 0 },
  })
