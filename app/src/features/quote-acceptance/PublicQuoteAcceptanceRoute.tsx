import { useState } from 'react'
import { useParams, useSearchParams } from 'react-router'
import { askCollab } from '@/core/collab/askCollab'
import { useQuery } from '@/core/query'
import { fetchQuotePublicView, type OpenedQuote } from '@/data/quotes/public/postalCodeChallenge'
import { useTranslation } from '@/i18n'
import { EmptyState, ErrorState } from '@/shared/components'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { linkRefusal, PublicDocument } from '@/shared/components/public-document'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { QuoteOffer } from './QuoteOffer'
import { readRefusal } from './readRefusal'
import { Stage1PostalCode } from './Stage1PostalCode'

/** A quote for somebody without an account: to read, choose from and answer. */
export default function PublicQuoteAcceptanceRoute() {
  const { t } = useTranslation()
  const { token = '' } = useParams()
  const [search] = useSearchParams()
  const [opened, setOpened] = useState<OpenedQuote | null>(null)
  /** Why the link opens nothing more. */
  const [ended, setEnded] = useState('')
  const { data, isLoading, refetch } = useQuery({
    queryKey: ['public-quote', token],
    queryFn: () => askCollab((client) => fetchQuotePublicView(client, token)).catch(readRefusal),
    staleTime: Number.POSITIVE_INFINITY,
  })
  const isLarge = useMediaQuery('(min-width: 1024px)')
  const refusal = ended || (data && 'ended' in data ? data.ended : '')
  return (
    <PublicDocument
      title={t('quotes.public.title', 'Quote acceptance')}
      language={opened?.quote.language ?? search.get('lang')}
      isWide={!!opened && isLarge}
    >
      {isLoading ? (
        <PageSkeleton label={t('common.loading', 'Loading…')} />
      ) : refusal ? (
        <EmptyState illustration="list" {...linkRefusal(refusal, t)} />
      ) : opened ? (
        <QuoteOffer
          token={token}
          opened={opened}
          isLarge={isLarge}
          onChanged={setOpened}
          onEnded={setEnded}
        />
      ) : data ? (
        <Stage1PostalCode
          token={token}
          {...('locked' in data ? { lockedSeconds: data.locked } : 'ended' in data ? {} : data)}
          onPassed={setOpened}
          onExpired={setEnded}
          onNotFound={() => setEnded('missing')}
        />
      ) : (
        <ErrorState
          title={t('quotes.public.offline', 'The quote can’t be reached')}
          description={t('publicDocument.offline', 'Check your connection, then try again.')}
          primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void refetch() }}
        />
      )}
    </PublicDocument>
  )
}
