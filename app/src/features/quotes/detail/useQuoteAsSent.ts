import { useEffect, useMemo, useState } from 'react'
import { asSent, isDepositUnsure } from '@/core/quotes'
import type { Quote } from '@/data/records/customerQuotes'

/** The quote as its customer got it. Until that is known, it names no deposit that may not have been sent. */
export function useQuoteAsSent(quote: Quote): Quote {
  const [known, setKnown] = useState<{ quote: Quote; sent: Quote } | null>(null)
  const isUnsure = isDepositUnsure(quote)
  const withoutDeposit = useMemo(() => ({ ...quote, deposit: null }), [quote])
  useEffect(() => {
    if (!isUnsure) return
    let isGone = false
    void asSent(quote).then((sent) => !isGone && setKnown({ quote, sent }))
    return () => {
      isGone = true
    }
  }, [quote, isUnsure])
  if (!isUnsure) return quote
  return known?.quote === quote ? known.sent : withoutDeposit
}
