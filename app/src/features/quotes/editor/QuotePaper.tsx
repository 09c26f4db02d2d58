import { memo, useMemo } from 'react'
import { collectQuotePaper } from '@/core/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { PaperPreview } from '@/shared/components/PaperPreview'

/** The paper as the customer gets it. */
export const QuotePaper = memo(function QuotePaper({ quote }: { quote: Quote }) {
  // Notes and what happened are on no paper.
  const { notes: _, updatedAt: __, events: ___, ...printed } = quote
  const content = JSON.stringify(printed)
  const collect = useMemo(() => () => collectQuotePaper(JSON.parse(content) as Quote), [content])
  return (
    <div className="paper">
      <PaperPreview kind="quote" content={content} locale={quote.language ?? 'de'} collect={collect} />
    </div>
  )
})
