/*
 * Keeps one answer while the reader moves through the stages and sends it at the end. The stage
 * comes from `step` in the address, the answer from state here, so going back loses no choice,
 * while a reload starts the answer anew. Each stage gets the same answer and the same way to
 * replace it. Once the server has taken it, the parent receives the quote with the answer inside,
 * and that puts the result in place of the stages.
 */
import { answerProblem, type QuoteAnswer } from '@common/sales/publicQuote'
import { withCompanions } from '@common/sales/quotes'
import { lazy, Suspense, useEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import { rememberedBackendConfig } from '@/data/backendClient'
import { createAcceptQuoteSubmitter } from '@/data/quotes/public/createAcceptQuoteSubmitter'
import type { OpenedQuote } from '@/data/quotes/public/postalCodeChallenge'
import { useTranslation } from '@/i18n'
import { ErrorBoundary } from '@/shared/components/ErrorBoundary'
import { Answered } from './Answered'
import { AnswerStage } from './AnswerStage'
import { answerRefusal } from './answerRefusal'
import { ChoiceStage } from './ChoiceStage'
import { customerClient } from './customerClient'
import { ReadStage } from './ReadStage'
import './QuoteOffer.css'

const QuotePaper = lazy(() => import('./QuotePaper'))

/** The server signs links with the address that it knows of itself; this page may have found it under another one. */
function reachable(url: string): string {
  const { backendUrl } = rememberedBackendConfig() ?? {}
  // Path and query stay, the host is exchanged: `/files/q.pdf?token=1` is asked of the remembered
  // backend. The url must be absolute, as `new URL` throws on a bare path.
  const { pathname, search } = new URL(url)
  return backendUrl ? new URL(pathname + search, backendUrl).href : url
}

interface QuoteOfferProps {
  token: string
  opened: OpenedQuote
  /** The screen has room for the paper beside the answer. */
  isLarge: boolean
  onChanged: (opened: OpenedQuote) => void
  onEnded: (code: string) => void
}

/** Reading, choosing and answering, one after the other. The address knows the stage, so "back" leads there. */
export function QuoteOffer({ token, opened: given, isLarge, onChanged, onEnded }: QuoteOfferProps) {
  const { t } = useTranslation()
  const opened = { ...given, pdfUrl: given.pdfUrl && reachable(given.pdfUrl) }
  const { quote, linkId, pdfUrl } = opened
  const { contact, customerType, name } = quote.customerSnapshot
  // Without a contact, only a consumer's own name is filled in; for other customers the signer
  // starts empty.
  const [answer, setAnswer] = useState<QuoteAnswer>({
    answer: 'accepted',
    alternatives: {},
    options: [],
    termsHash: null,
    signerName: contact || (customerType === 'consumer' ? name : ''),
  })
  const [problem, setProblem] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  // Created once and kept over renders, so a second try goes through the same submitter as the
  // first.
  const [submit] = useState(() => createAcceptQuoteSubmitter(customerClient, token))
  const [search, setSearch] = useSearchParams()

  const isChoosing =
    !!quote.terms ||
    !!quote.consumer?.withdrawalNotice ||
    quote.lineItems.some(({ kind }) => kind === 'alternative' || kind === 'optional')
  // Number 1 was the postal code. Without anything to choose or agree to, 2 leads straight to 4.
  const stages = isChoosing ? [2, 3, 4] : [2, 4]
  const wanted = stages.find((stage) => String(stage) === search.get('step')) ?? 2
  // Whoever opens the last stage by its address still has to choose.
  const missing = answerProblem(quote, { ...answer, signerName: 'x' })
  // The name filled in above keeps a missing signer from counting here, so only open choices or
  // terms send `step=4` back to 3.
  const stage = wanted === 4 && (missing === 'undecided' || missing === 'terms') ? 3 : wanted
  // biome-ignore lint/correctness/useExhaustiveDependencies: each stage begins at its top
  useEffect(() => {
    window.scrollTo(0, 0)
  }, [stage, opened.answer])
  const goOn = () => {
    const next = new URLSearchParams(search)
    // From 2 in [2, 4] the index 0 leads to 4; past the end it stays 4. The other parameters, such
    // as `lang`, are kept.
    next.set('step', String(stages[stages.indexOf(stage) + 1] ?? 4))
    setSearch(next, { preventScrollReset: true })
  }

  const send = async (sending: QuoteAnswer) => {
    setIsBusy(true)
    setProblem('')
    const sent = await submit({ ...sending, linkId })
    setIsBusy(false)
    if (!sent.ok) {
      // These two end the visit in the parent; other refusals are shown in the last stage and
      // leave the answer as it is.
      if (sent.code === 'withdrawn' || sent.code === 'expired') return onEnded(sent.code)
      return setProblem(answerRefusal(sent, t))
    }
    // A new PDF address passes through `reachable` on the next render; one already changed comes
    // out the same.
    onChanged({
      ...opened,
      pdfUrl: sending.answer === 'accepted' ? sent.retrievablePdfUrl : pdfUrl,
      answer: {
        answer: sending.answer,
        answeredAt: new Date().toISOString(),
        alternatives: { ...sending.alternatives },
        options: [...(sending.options ?? [])],
      },
    })
  }

  const change = (next: QuoteAnswer) => setAnswer(withCompanions(quote.lineItems, next))
  const shared = { opened, answer, onChange: change, onNext: goOn }
  return (
    <div className="quote-offer">
      {isLarge && pdfUrl && (
        <ErrorBoundary fallback={null}>
          <Suspense>
            <QuotePaper url={pdfUrl} />
          </Suspense>
        </ErrorBoundary>
      )}
      <div className="answer">
        {opened.answer ? (
          <Answered opened={opened} given={opened.answer} />
        ) : (
          <>
            <ol
              className="stages"
              aria-label={t('quotes.public.step', 'Step {number} of 4', { number: stage })}
            >
              {[1, 2, 3, 4].map((number) => (
                <li key={number} data-done={number <= stage || undefined} />
              ))}
            </ol>
            {stage === 2 && <ReadStage {...shared} />}
            {stage === 3 && <ChoiceStage {...shared} />}
            {stage === 4 && (
              <AnswerStage
                {...shared}
                isBusy={isBusy}
                problem={problem}
                onSend={(sending) => void send(sending)}
              />
            )}
          </>
        )}
      </div>
    </div>
  )
}
