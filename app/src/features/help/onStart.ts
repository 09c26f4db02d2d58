import { getSetting } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'

const pauseMs = 5 * 60_000

/** Reports that were written without a network, or while the server was away, leave as soon as it answers. */
export default function sendWaitingReports(): void {
  const send = () => {
    if (getSetting(storageNames.waitingReports, 0) && navigator.onLine) {
      void import('@/data/bug-reports/services/bugReportService').then(({ bugReportService }) =>
        bugReportService.deliverBugReports(),
      )
    }
  }
  window.addEventListener('online', send)
  setInterval(send, pauseMs)
  send()
}
