import { memo } from 'react'
import { collectQuotePaper } from '@/core/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { PaperPreview } from '@/shared/components/PaperPreview'
import { usePrinted } from '@/shared/hooks/documents/usePrinted'

/** The paper as the customer gets it. */
export const QuotePaper = memo(function QuotePaper({ quote }: { quote: Quote }) {
  const { notes: _, updatedAt: __, events: ___, ...fields } = quote
  const printed = usePrinted(fields)
  return (
    <div className="paper">
      <PaperPreview
        kind="quote"
        content={printed}
        locale={quote.language ?? 'de'}
        collect={() => collectQuotePaper(printed.record)}
      />
    </div>
  )
})
