import { useEffect } from 'react'
import { type DocumentKind, preparePdfWorker } from '@/data/pdf'

/** Has ready what makes PDFs while this stands, so that a press of the button only waits for the paper. */
export function usePreparedPdf(kind?: DocumentKind, isWanted = true): void {
  useEffect(() => (isWanted ? preparePdfWorker(kind) : undefined), [kind, isWanted])
}
