import { memo, useMemo } from 'react'
import { useIssuer } from '@/core/companies'
import { collectQuotePaper } from '@/core/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { PaperPreview } from '@/shared/components/PaperPreview'

/** The paper as the customer gets it. */
export const QuotePaper = memo(function QuotePaper({ quote }: { quote: Quote }) {
  // Notes and what happened are on no paper.
  const { notes: _, updatedAt: __, events: ___, ...printed } = quote
  const text = JSON.stringify(printed)
  // On a new device the business details may arrive after the quote.
  const issuer = useIssuer(quote)
  const content = useMemo(() => ({ text, issuer }), [text, issuer])
  const collect = useMemo(() => () => collectQuotePaper(JSON.parse(text) as Quote), [text])
  return (
    <div className="paper">
      <PaperPreview kind="quote" content={content} locale={quote.language ?? 'de'} collect={collect} />
    </div>
  )
})
