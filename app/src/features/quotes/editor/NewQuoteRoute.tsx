import { useEffect, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { createQuote } from '@/core/quotes'
import { useTranslation } from '@/i18n'
import { EmptyState, SeoHead } from '@/shared/components'
import { makeOnce } from '@/shared/utils/makeOnce'

const createOnce = makeOnce(createQuote)

/** Makes a draft from what the address names, and goes on to it. */
export default function NewQuoteRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [params] = useSearchParams()
  const from = params.get('from')
  const [refusal, setRefusal] = useState<string | null>(null)
  useEffect(() => {
    let isGone = false
    void createOnce(from).then((answer) => {
      if (isGone) return
      if ('refusal' in answer) setRefusal(answer.refusal)
      else {
        const { id, customerSnapshot } = answer.quote
        void navigate(`/accounting/quotes/${id}/edit`, {
          replace: true,
          state: {
            firstDialog: customerSnapshot?.name ? undefined : 'customer',
            unpriced: answer.unpriced,
          },
        })
      }
    })
    return () => {
      isGone = true
    }
  }, [from, navigate])
  const title = t('invoices.from.newQuote', 'New quote')
  if (!refusal) return <SeoHead title={title} />
  return (
    <EmptyState
      illustration="search"
      title={
        refusal === 'sourceMissing'
          ? t('quotes.new.gone', 'What this quote should be made from is not here')
          : t('quotes.new.unknown', 'Nobody can make a quote from this address')
      }
      action={{
        label: t('invoices.new.empty', 'Begin an empty one'),
        onClick: () => {
          setRefusal(null)
          void navigate('/accounting/quotes/new', { replace: true })
        },
      }}
    />
  )
}
