import { notificationAddHandler } from '@/shared/services/notificationAddHandler'

interface Result {
  projectId?: string
  projectName?: string
  success: boolean
  error?: string
}

export function notifyExportResult(event: Result & { exportType: 'pdf' | 'backup' }) {
  const { projectId, projectName = '', exportType, success, error } = event
  const [done, failed, message, advice] =
    exportType === 'backup'
      ? [
          'Backup created successfully',
          'Backup failed',
          'Your data has been backed up successfully.',
          'Failed to create backup. Please try again.',
        ]
      : [
          'PDF exported successfully',
          'PDF export failed',
          `"${projectName}" has been exported as PDF.`,
          'Failed to export PDF. Please try again.',
        ]
  return notificationAddHandler({
    type: 'export',
    title: success ? done : failed,
    message: success ? message : error || advice,
    projectId,
    projectName,
    metadata: { exportType, success, error },
  })
}

export function notifyImportResult(event: Result & { importType: 'project' | 'backup'; itemCount?: number }) {
  const { projectId, projectName = '', importType, itemCount, success, error } = event
  const isBackup = importType === 'backup'
  const [what, done] = isBackup
    ? ['Backup restore', 'Backup restored']
    : ['Project import', 'Project imported']
  const message = isBackup
    ? 'Your backup has been restored successfully.'
    : itemCount === undefined
      ? `"${projectName}" has been imported successfully.`
      : `"${projectName}" imported with ${itemCount} items.`
  return notificationAddHandler({
    type: 'import',
    title: success ? `${done} successfully` : `${what} failed`,
    message: success ? message : error || 'Import failed. Please try again.',
    projectId,
    projectName,
    metadata: { importType, success, itemCount, error },
  })
}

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
  /** In milliseconds; 0 stays. */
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
