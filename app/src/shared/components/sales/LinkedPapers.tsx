import { Suspense } from 'react'
import { useLoaded } from '@/core/records'
import { customerQuotes } from '@/data/records/customerQuotes'
import { invoices } from '@/data/records/invoices'
import { LinkedDocumentsPanel } from './LinkedDocumentsPanel'

interface LinkedPapersProps {
  sourceKind: 'subrental' | 'timesheet'
  sourceId: string
}

function Papers(source: LinkedPapersProps) {
  const allInvoices = useLoaded(invoices)
  const allQuotes = useLoaded(customerQuotes)
  return (
    <>
      <LinkedDocumentsPanel {...source} onlyIfAny docKind="invoice" documents={allInvoices} />
      <LinkedDocumentsPanel {...source} onlyIfAny docKind="quote" documents={allQuotes} />
    </>
  )
}

/** The invoices and quotes of something, where it has any. All are read for it, so they may appear later than the rest. */
export const LinkedPapers = (props: LinkedPapersProps) => (
  <Suspense fallback={null}>
    <Papers {...props} />
  </Suspense>
)
