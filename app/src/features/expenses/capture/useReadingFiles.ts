import { useEffect } from 'react'
import { fetchReadingFiles } from '@/data/scanner'
import { reportInfo } from '@/shared/services/logger'
import { whenIdle } from '@/shared/utils/whenIdle'

/** Whoever opens their expenses can read receipts without a network from then on. */
export function useReadingFiles(): void {
  useEffect(
    () =>
      whenIdle(() =>
        fetchReadingFiles().catch((error: unknown) =>
          reportInfo({ message: 'What reads receipts comes later', error, source: 'useReadingFiles' }),
        ),
      ),
    [],
  )
}
