/*
 * Fetches mailed invoices while syncing runs, once at the start and then every ten minutes.
 */
import { getSingle } from '@/core/records'
import { whileSyncing } from '@/data/auth'
import { preferences } from '@/data/records/preferences'
import { reportWarn } from '@/shared/services/logger'

const pause = 10 * 60_000

/** Whoever has no such address asks the server for nothing. */
export default function startEInvoiceInbox(): Promise<void> {
  return whileSyncing(async (uid) => {
    const look = async () => {
      // Asked anew each round, so an inbox set up meanwhile is noticed without a restart.
      if (!getSingle(preferences).hasEInvoiceInbox || !navigator.onLine) return
      try {
        // Imported within the try, so a failed load is reported and tried again too.
        const { takeInvoiceMails } = await import('@/core/e-invoices')
        await takeInvoiceMails(uid)
      } catch (error) {
        reportWarn({ message: 'Mailed invoices wait for the next try', error, source: 'startEInvoiceInbox' })
      }
    }
    void look()
    const timer = setInterval(() => void look(), pause)
    return () => clearInterval(timer)
  })
}
