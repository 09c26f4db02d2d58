import { Suspense } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useQuery } from '@/core/query'
import { useTranslation } from '@/i18n'
import { EmptyState, ErrorState, Skeleton } from '@/shared/components'
import { useDocumentTitle } from '@/shared/hooks/ui/useDocumentTitle'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { type DocumentationEntry, documentAt } from './lib/documentationIndex'
import { documentationLoader } from './lib/documentationLoader'

/** The renderer loads on its own: it is large, and changes less often than the list of documents. */
const MarkdownRenderer = lazyWithRetry(() => import('./MarkdownRenderer'), {
  componentName: 'MarkdownRenderer',
})

/** A document, or why it is not there. */
export function DocumentationPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const entry = documentAt(useLocation().pathname)
  return (
    <div className="ui-card sheet">
      {entry ? (
        <OpenDocument key={entry.path} entry={entry} />
      ) : (
        <EmptyState
          illustration="search"
          title={t('documentation.notFound', 'There is no such document')}
          description={t('documentation.notFoundText', 'It may have another name now. The search finds it.')}
          action={{
            label: t('documentation.toStart', 'Go to the first page'),
            onClick: () => void navigate('/documentation'),
          }}
        />
      )}
    </div>
  )
}

function OpenDocument({ entry }: { entry: DocumentationEntry }) {
  const { t } = useTranslation()
  useDocumentTitle(entry.title)
  const { data, isError, refetch } = useQuery({
    queryKey: ['documentation', entry.path],
    // As a failure it is tried again with the next network.
    queryFn: async () => {
      MarkdownRenderer.preload().catch(() => {}) // Showing it tries again, and tells.
      const document = await documentationLoader(entry.categorySlug, entry.slug)
      if (!document) throw new Error('not on this device')
      return document
    },
    staleTime: Number.POSITIVE_INFINITY,
  })
  if (isError) {
    return (
      <ErrorState
        title={t('documentation.away', 'This document is not on this device yet')}
        description={t('documentation.awayText', 'It opens by itself as soon as there is a network.')}
        primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void refetch() }}
      />
    )
  }
  const placeholder = <Skeleton lines={6} height={16} />
  return (
    <Suspense fallback={placeholder}>{data ? <MarkdownRenderer document={data} /> : placeholder}</Suspense>
  )
}
