import { createStore } from 'zustand/vanilla'
import { type TakenReceipt, takeReceipts } from '@/core/expenses'
import type { ExpenseSeed } from '@/data/billing'
import { holdPage } from '@/shared/services/longWork'

interface ReceiptRun {
  done: number
  total: number
  cancel: () => void
}

/** The files that are being taken in, whichever page is open meanwhile. */
export const receiptRun = createStore<{ run: ReceiptRun | null }>(() => ({ run: null }))

let running: Promise<unknown> = Promise.resolve()

/** Takes files in one after the other. What was taken before a cancellation stays. */
export function runReceipts(files: readonly File[], seed: ExpenseSeed): Promise<TakenReceipt[]> {
  const stop = new AbortController()
  const show = (done: number) =>
    receiptRun.setState({ run: { done, total: files.length, cancel: () => stop.abort() } })
  const taking = running.then(async () => {
    const letGo = holdPage()
    show(0)
    try {
      return await takeReceipts(files, { seed, signal: stop.signal, onProgress: show })
    } finally {
      letGo()
      receiptRun.setState({ run: null })
    }
  })
  running = taking.catch(() => {})
  return taking
}
