import { createStore } from 'zustand/vanilla'

export interface ReceiptRun {
  /** Files are kept first: from then on none can be lost. */
  phase: 'keeping' | 'reading'
  done: number
  total: number
  cancel: () => void
}

/** The files that are being taken in, whichever page is open meanwhile. */
export const receiptRun = createStore<{ run: ReceiptRun | null }>(() => ({ run: null }))
