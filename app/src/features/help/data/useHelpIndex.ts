import { useEffect, useState } from 'react'
import { reportError } from '@/shared/services/logger'
import type { TopicSummary } from './helpTopic'

const readers = {
  en: () => import('virtual:help-index/en'),
  de: () => import('virtual:help-index/de'),
}

/** All topics of a language without their texts, in their order. Null while it loads. */
export function useHelpIndex(lang: keyof typeof readers): readonly TopicSummary[] | null {
  const [topics, setTopics] = useState<readonly TopicSummary[] | null>(null)
  useEffect(() => {
    let isCurrent = true
    readers[lang]().then(
      (index) => isCurrent && setTopics(index.default),
      (error: unknown) => {
        reportError({ message: 'Failed to load help content', error, source: 'useHelpIndex' })
        if (isCurrent) setTopics([])
      },
    )
    return () => {
      isCurrent = false
    }
  }, [lang])
  return topics
}
