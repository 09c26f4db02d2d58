import { useState } from 'react'
import type { AiImports } from '@/core/ai'
import { AiImportPendingBanner } from '@/shared/components/ai/AiImportPendingBanner'
import { ReviewReadInvoices } from './ReviewReadInvoices'

/** Invoices of other programs that an assistant has read, for one list of the whole year. */
export function ImportedInvoices({ imports }: { imports: AiImports }) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <>
      <AiImportPendingBanner surface="invoices" imports={imports} onReview={() => setIsOpen(true)} />
      {isOpen && (
        <ReviewReadInvoices rows={imports.rows} onTaken={imports.end} onClose={() => setIsOpen(false)} />
      )}
    </>
  )
}
