import { useEffect } from 'react'
import { fetchReadingFiles } from '@/data/scanner'
import { reportInfo } from '@/shared/services/logger'
import { whenIdle } from '@/shared/utils/whenIdle'

/** Loads the pages on which receipts are photographed and read. */
const loadPages = () => Promise.all([import('./ScanRoute'), import('../page/ExpenseRoute')])

/** Loads what reads receipts: whoever opens their expenses can then do so without a network. */
export function useReadingFiles(): void {
  useEffect(
    () =>
      whenIdle(() =>
        Promise.all([loadPages(), fetchReadingFiles()]).catch((error: unknown) =>
          reportInfo({ message: 'What reads receipts comes later', error, source: 'useReadingFiles' }),
        ),
      ),
    [],
  )
}
