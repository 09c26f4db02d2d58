import { Suspense } from 'react'
import { useLoaded } from '@/core/records'
import { quotesLinkedTo } from '@/data/invoices'
import { orderedLines } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { invoices } from '@/data/records/invoices'
import { LinkedDocumentsPanel } from './LinkedDocumentsPanel'

interface LinkedPapersProps {
  sourceKind: 'subrental' | 'timesheet'
  sourceId: string
  /** Of a rental that follows a project: what its gear costs may stand on a quote of that. */
  projectId?: string | null | undefined
}

function Papers({ projectId, ...source }: LinkedPapersProps) {
  const allInvoices = useLoaded(invoices)
  const allQuotes = useLoaded(customerQuotes)
  const ownQuotes = quotesLinkedTo(allQuotes, source.sourceKind, source.sourceId)
  const quotesOfProject = allQuotes.filter(
    (quote) =>
      projectId &&
      quote.projectId === projectId &&
      !ownQuotes.includes(quote) &&
      orderedLines(quote).some(({ gearRef }) => gearRef),
  )
  return (
    <>
      <LinkedDocumentsPanel {...source} onlyIfAny docKind="invoice" documents={allInvoices} />
      <LinkedDocumentsPanel {...source} onlyIfAny docKind="quote" documents={allQuotes} />
      {quotesOfProject.length > 0 && (
        <LinkedDocumentsPanel
          onlyIfAny
          docKind="quote"
          sourceKind="project"
          sourceId={projectId ?? ''}
          documents={quotesOfProject}
        />
      )}
    </>
  )
}

/** The invoices and quotes of something, where it has any. All are read for it, so they may appear later than the rest. */
export const LinkedPapers = (props: LinkedPapersProps) => (
  <Suspense fallback={null}>
    <Papers {...props} />
  </Suspense>
)
