import { acceptSignedQuotes } from './acceptSigned'
import { finishQuoteCancellations } from './cancelQuote'
import { finishPendingQuotes, type SendPorts } from './sendQuote'

/** Finishes what was interrupted, on this device or another one. */
export async function finishQuotes(ports: SendPorts): Promise<void> {
  await finishQuoteCancellations()
  await finishPendingQuotes(ports)
  await acceptSignedQuotes()
}
