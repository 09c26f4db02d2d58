import { useEffect } from 'react'
import { preparePdfWorker } from '@/data/pdf'

/** Has ready what makes PDFs while this stands, so that a press of the button only waits for the paper. */
export function usePreparedPdf(isWanted = true): void {
  useEffect(() => (isWanted ? preparePdfWorker() : undefined), [isWanted])
}
