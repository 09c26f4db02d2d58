import { memo } from 'react'
import { collectInvoicePaper } from '@/core/invoices'
import type { Invoice } from '@/data/records/invoices'
import { PaperPreview } from '@/shared/components/PaperPreview'
import { usePrinted } from '@/shared/hooks/documents/usePrinted'

/** The paper as the customer gets it. */
export const InvoicePaper = memo(function InvoicePaper({ invoice }: { invoice: Invoice }) {
  const { notes: _, tags: __, updatedAt: ___, sessionLock: ____, ...fields } = invoice
  const printed = usePrinted(fields)
  return (
    <div className="paper">
      <PaperPreview
        kind="invoice"
        content={printed}
        locale={invoice.customerSnapshot?.customerLanguage ?? printed.issuer.language}
        collect={() => collectInvoicePaper(printed.record)}
      />
    </div>
  )
})
