import { customerQuotes } from '@/data/records/customerQuotes'
import { getLoaded, loadRecords } from '../records'
import { acceptSignedQuotes } from './acceptSigned'
import { finishQuoteCancellations } from './cancelQuote'
import { noteSoldProjects } from './noteSoldProjects'
import { finishPendingQuotes, type SendPorts } from './sendQuote'

/** Finishes what was interrupted, on this device or another one. */
export async function finishQuotes(ports: SendPorts): Promise<void> {
  await finishQuoteCancellations()
  await finishPendingQuotes(ports)
  await acceptSignedQuotes()
  await loadRecords(customerQuotes)
  noteSoldProjects(getLoaded(customerQuotes))
}
