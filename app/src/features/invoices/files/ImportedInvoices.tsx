import { useState } from 'react'
import type { AiImports } from '@/core/ai'
import { useCompanyScope, useIssuer } from '@/core/companies'
import { addImported } from '@/core/invoices'
import { useLoaded } from '@/core/records'
import { readImportedInvoice } from '@/data/ai'
import { actingUid } from '@/data/auth'
import { invoiceOfEInvoice } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { AiImportPendingBanner } from '@/shared/components/ai/AiImportPendingBanner'
import { AiImportReview } from '@/shared/components/ai/AiImportReview'
import { formatSum } from '@/shared/components/sales'
import { formatDate } from '@/shared/utils/dates'
import { stableId } from '@/shared/utils/stableId'

/** Invoices of other programs that an assistant has read, for one list of the whole year. */
export function ImportedInvoices({ imports }: { imports: AiImports }) {
  const { t, locale } = useTranslation()
  const { taxRate } = useIssuer()
  const { stampActive, scope } = useCompanyScope()
  const own = scope(useLoaded(invoices))
  const [isOpen, setIsOpen] = useState(false)
  const entries = () => {
    const seen = new Set(own.flatMap(({ invoiceNumber, deleted }) => (deleted ? [] : invoiceNumber)))
    return imports.rows.map((row) => {
      const read = readImportedInvoice(row, taxRate)
      const isKnown = seen.has(read?.invoiceNumber)
      seen.add(read?.invoiceNumber)
      return {
        id: row.id,
        title: read ? [read.invoiceNumber, read.buyer.name].filter(Boolean).join(' · ') : row.sourceName,
        details: [read?.issueDate && formatDate(read.issueDate), row.sourceName].filter(Boolean).join(' · '),
        amount: read ? `${formatSum(read.grandTotal, locale)} ${read.currency}` : '',
        isDouble: read !== null && isKnown,
        problem: !read && t('aiImports.incomplete', 'Its number or total is missing'),
      }
    })
  }
  const take = async (chosen: readonly string[]) => {
    for (const row of imports.rows.filter(({ id }) => chosen.includes(id))) {
      const read = readImportedInvoice(row, taxRate)
      const description = t('invoices.eInvoice.allLines', 'As invoiced')
      if (read) {
        await addImported(
          stampActive({
            ...invoiceOfEInvoice(read, { taxRate, description }),
            id: stableId(`document of an assistant ${row.id}`),
            importedFrom: 'ai' as const,
            ownerUid: actingUid(),
          }),
        )
      }
    }
    await imports.end(chosen)
  }
  return (
    <>
      <AiImportPendingBanner surface="invoices" imports={imports} onReview={() => setIsOpen(true)} />
      {isOpen && (
        <AiImportReview
          entries={entries()}
          action={t('aiImports.invoices', 'Add invoices')}
          onTake={take}
          onClose={() => setIsOpen(false)}
        />
      )}
    </>
  )
}
