import { memo, useMemo } from 'react'
import { useIssuer } from '@/core/companies'
import { collectInvoicePaper } from '@/core/invoices'
import type { Invoice } from '@/data/records/invoices'
import { PaperPreview } from '@/shared/components/PaperPreview'

/** The paper as the customer gets it. */
export const InvoicePaper = memo(function InvoicePaper({ invoice }: { invoice: Invoice }) {
  const issuer = useIssuer(invoice)
  const language = invoice.customerSnapshot?.customerLanguage ?? issuer.language
  // Notes, tags and the like are on no paper.
  const { notes: _, tags: __, updatedAt: ___, sessionLock: ____, ...printed } = invoice
  const text = JSON.stringify(printed)
  // On a new device the business details may arrive after the invoice.
  const content = useMemo(() => ({ text, issuer }), [text, issuer])
  const collect = useMemo(() => () => collectInvoicePaper(JSON.parse(text) as Invoice), [text])
  return (
    <div className="paper">
      <PaperPreview kind="invoice" content={content} locale={language} collect={collect} />
    </div>
  )
})
