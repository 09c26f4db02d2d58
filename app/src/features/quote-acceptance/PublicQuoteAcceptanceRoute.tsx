/*
 * Asks the server what the link's token may show, takes the postal code, and then hands the opened
 * quote to the offer. Refusals arrive as data of the query or as a code from a child, and both win
 * over everything else on the page. The opened quote lives only in this component's state, so a
 * reload leads back to the postal code. The children report through callbacks: a passed postal
 * code or a sent answer replaces `opened`, an end sets `ended`.
 */
import { useEffect, useState } from 'react'
import { useParams, useSearchParams } from 'react-router'
import { useQuery } from '@/core/query'
import { fetchQuotePublicView, type OpenedQuote } from '@/data/quotes/public/postalCodeChallenge'
import { useTranslation } from '@/i18n'
import { EmptyState, ErrorState } from '@/shared/components'
import { linkRefusal, PublicDocument } from '@/shared/components/public-document'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { customerClient } from './customerClient'
import { readRefusal } from './readRefusal'
import { Stage1PostalCode } from './Stage1PostalCode'

const QuoteOffer = lazyWithRetry(async () => ({ default: (await import('./QuoteOffer')).QuoteOffer }), {
  componentName: 'QuoteOffer',
})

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
    // What readRefusal returns for a rejection becomes data with `ended` or `locked`, told apart
    // below with `in`. If it throws itself, the query stays without data and the page offers "Try
    // again".
    queryFn: () => fetchQuotePublicView(customerClient, token).catch(readRefusal),
    staleTime: Number.POSITIVE_INFINITY,
  })
  const isLarge = useMediaQuery('(min-width: 1024px)')
  // Loads the offer while somebody types the postal code.
  useEffect(() => {
    if (data) QuoteOffer.preload().catch(() => {})
  }, [data])
  // A code from a child comes first, as the data may still be the view from before the refusal.
  const refusal = ended || (data && 'ended' in data ? data.ended : '')
  const replacedBy = data && 'ended' in data ? data.replacedBy : ''
  // Also the key of the form: 0 while loading and 0 without a lock keep the same form and what was
  // typed, but a lock of 30 mounts a new one that begins locked.
  const lockedSeconds = data && 'locked' in data ? data.locked : 0
  return (
    <PublicDocument
      title={t('quotes.public.title', 'Quote acceptance')}
      language={opened?.quote.language ?? search.get('lang')}
      isWide={!!opened && isLarge}
    >
      {refusal ? (
        <EmptyState
          illustration="list"
          {...(replacedBy
            ? {
                title: t('quotes.public.replaced', 'There is a newer quote'),
                description: t(
                  'quotes.public.replacedText',
                  'Quote {number} has taken the place of this one. If you don’t have it yet, ask whoever sent this link.',
                  { number: replacedBy },
                ),
              }
            : linkRefusal(refusal, t))}
        />
      ) : opened ? (
        <QuoteOffer
          token={token}
          opened={opened}
          isLarge={isLarge}
          onChanged={setOpened}
          onEnded={(code) => {
            setEnded(code)
            // A newer one may have taken its place while it was read.
            void refetch()
          }}
        />
      ) : data || isLoading ? (
        // The form needs no answer of the server: on a slow phone there is something to type at once.
        <Stage1PostalCode
          key={lockedSeconds}
          token={token}
          {...(data && 'requiresPostalCode' in data && data)}
          lockedSeconds={lockedSeconds}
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
