import { getSetting } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'

/** Reports that were written without a network leave as soon as there is one. */
export default function sendWaitingReports(): void {
  const send = () => {
    if (getSetting(storageNames.waitingReports, 0) && navigator.onLine)
      void import('@/data/bug-reports/services/bugReportService').then(({ bugReportService }) =>
        bugReportService.deliverBugReports(),
      )
  }
  window.addEventListener('online', send)
  send()
}
