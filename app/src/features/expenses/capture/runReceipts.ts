import { type TakenReceipt, takeReceipts } from '@/core/expenses'
import type { ExpenseSeed } from '@/data/billing'
import { holdPage } from '@/shared/services/longWork'
import { startReading } from './readings'
import { type ReceiptRun, receiptRun } from './receiptRun'

let running: Promise<unknown> = Promise.resolve()

/** How many receipts are read at once. */
const atOnce = 2

/** Takes files in and answers once they are kept; they are read after that. What was done before a cancellation stays. */
export function runReceipts(files: readonly File[], seed: ExpenseSeed): Promise<TakenReceipt[]> {
  const stop = new AbortController()
  const { signal } = stop
  const show = (phase: ReceiptRun['phase'], done: number, total: number) =>
    receiptRun.setState({ run: { phase, done, total, cancel: () => stop.abort() } })

  async function readAll(taken: readonly TakenReceipt[]) {
    const waiting = taken.flatMap((receipt) => ('expenseId' in receipt ? receipt.expenseId : []))
    const total = waiting.length
    let done = 0
    const work = async () => {
      for (let id = waiting.shift(); id && !signal.aborted; id = waiting.shift()) {
        await startReading(id, { signal })
        done += 1
        show('reading', done, total)
      }
    }
    show('reading', 0, total)
    await Promise.all(Array.from({ length: atOnce }, work))
  }

  const taking = running.then(async () => {
    const letGo = holdPage()
    show('keeping', 0, files.length)
    try {
      return await takeReceipts(files, {
        seed,
        signal,
        onProgress: (done) => show('keeping', done, files.length),
      })
    } finally {
      letGo()
    }
  })
  running = taking
    // The page of a single receipt reads it.
    .then((taken) => (taken.length > 1 ? readAll(taken) : undefined))
    .catch(() => {}) // Whoever asked for the files has heard of it.
    .finally(() => receiptRun.setState({ run: null }))
  return taking
}
