import { memo, useMemo } from 'react'
import { getIssuer } from '@/core/companies'
import { collectInvoicePaper } from '@/core/invoices'
import type { Invoice } from '@/data/records/invoices'
import { PaperPreview } from '@/shared/components/PaperPreview'

/** The paper as the customer gets it. */
export const InvoicePaper = memo(function InvoicePaper({ invoice }: { invoice: Invoice }) {
  const language = invoice.customerSnapshot?.customerLanguage ?? getIssuer(invoice).language
  // Notes, tags and the like are on no paper.
  const { notes: _, tags: __, updatedAt: ___, sessionLock: ____, ...printed } = invoice
  const content = JSON.stringify(printed)
  const collect = useMemo(() => () => collectInvoicePaper(JSON.parse(content) as Invoice), [content])
  return (
    <div className="paper">
      <PaperPreview kind="invoice" content={content} locale={language} collect={collect} />
    </div>
  )
})
