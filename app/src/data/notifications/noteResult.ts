import type { AppNotification } from '@/types'
import { notifyExportResult, notifyImportResult } from './factories'
import { notificationCenterService } from './notificationCenterService'

/** Whoever has the page before them has just seen how it ended; for all others it waits as unread. */
async function keep(added: Promise<AppNotification | null>): Promise<void> {
  const notification = await added
  if (notification && document.visibilityState === 'visible')
    await notificationCenterService.markAsRead(notification.id)
}

/** Keeps in the notifications what became of a file that somebody wanted. */
export const noteExport = (event: Parameters<typeof notifyExportResult>[0]): Promise<void> =>
  keep(notifyExportResult(event))

export const noteImport = (event: Parameters<typeof notifyImportResult>[0]): Promise<void> =>
  keep(notifyImportResult(event))
