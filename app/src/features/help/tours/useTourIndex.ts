import { useEffect, useState } from 'react'
import { reportError } from '@/shared/services/logger'
import type { WalkthroughSummary } from './walkthrough'

const readers = {
  en: () => import('virtual:tour-index/en'),
  de: () => import('virtual:tour-index/de'),
}

/** All tours of a language without their steps. Null while it loads. */
export function useTourIndex(lang: keyof typeof readers): readonly WalkthroughSummary[] | null {
  const [tours, setTours] = useState<readonly WalkthroughSummary[] | null>(null)
  useEffect(() => {
    let isCurrent = true
    readers[lang]().then(
      (index) => isCurrent && setTours(index.default),
      (error: unknown) => {
        reportError({ message: 'Failed to load the list of tours', error, source: 'useTourIndex' })
        if (isCurrent) setTours([])
      },
    )
    return () => {
      isCurrent = false
    }
  }, [lang])
  return tours
}
