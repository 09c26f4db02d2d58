import { useEffect } from 'react'
import { type DocumentKind, preparePdfWorker } from '@/data/pdf'

/** Keeps ready what makes PDFs, so that a press of the button only waits for the paper. */
export function usePreparedPdf(kind?: DocumentKind, isWanted = true): void {
  useEffect(() => (isWanted ? preparePdfWorker(kind) : undefined), [kind, isWanted])
}
