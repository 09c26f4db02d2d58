/*
 * Turns rows read by an AI into entries that people can check, and stores the ones they choose.
 * Each row is read twice with the same owner and tax rate: on render, to show number, buyer, sum
 * and possible doubles, and again in `take`, to build the invoice. The owner decides the seller,
 * the tax rate and the books in which doubles are looked for. After the chosen rows are through,
 * `onTaken` hears their ids.
 */
import { ownerOfImport } from '@/core/ai/ownerOfImport'
import { companyOf, getIssuer, isInBooksOf, useCompanies } from '@/core/companies'
import { addImported } from '@/core/invoices'
import { getRecord, useLoaded } from '@/core/records'
import { type AiImportRow, readImportedInvoice } from '@/data/ai'
import { actingUid } from '@/data/auth'
import { invoiceOfEInvoice } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { AiImportReview } from '@/shared/components/ai/AiImportReview'
import { formatSum } from '@/shared/components/sales'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit } from '@/shared/utils/readAmount'
import { stableId } from '@/shared/utils/stableId'

interface ReviewReadInvoicesProps {
  rows: readonly AiImportRow[]
  /** The papers that the invoices were read from, by the ids of the rows. */
  files?: ReadonlyMap<string, File>
  /** Says what becomes of invoices that are left out. */
  text?: string
  /**
   * Gets all chosen ids, also those of rows that could not be read and were skipped.
   */
  onTaken?: (ids: readonly string[]) => Promise<void>
  onClose: () => void
}

/** Invoices of other programs that an AI has read: people say which of them are right. */
export function ReviewReadInvoices({ rows, files, text, onTaken, onClose }: ReviewReadInvoicesProps) {
  const { t, locale } = useTranslation()
  const all = useLoaded(invoices)
  const { activeCompanyId } = useCompanies()
  // The order of the spreads matters: a company named by the row replaces the active one, which is
  // just the fallback.
  const ownerOf = (row: AiImportRow) => ({
    ...(activeCompanyId && { companyId: activeCompanyId }),
    ...ownerOfImport(row),
  })
  // Made anew on each render; if it outlived one, every row would count as a double of itself on
  // the next.
  const seen = new Set<string>()
  const entries = rows.map((row) => {
    const owner = ownerOf(row)
    const read = readImportedInvoice(row, getIssuer(owner).taxRate)
    // Unreadable rows share the empty number, so they may look known here; `isDouble` therefore
    // also asks for `read`.
    const number = read?.invoiceNumber ?? ''
    const isOwn = isInBooksOf(owner)
    const isKnown =
      seen.has(`${owner.companyId} ${number}`) ||
      all.some((invoice) => invoice.invoiceNumber === number && !invoice.deleted && isOwn(invoice))
    // Noted after the check, so of two rows with number R-7 for one company the first is no double
    // and the second is. The company is part of the key, because two companies may both have an
    // R-7.
    seen.add(`${owner.companyId} ${number}`)
    return {
      id: row.id,
      title: read ? [read.invoiceNumber, read.buyer.name].filter(Boolean).join(' · ') : row.sourceName,
      details: [
        read?.issueDate && formatDate(read.issueDate),
        row.sourceName,
        owner.companyId !== activeCompanyId && companyOf(owner)?.name,
      ]
        .filter(Boolean)
        .join(' · '),
      amount: read ? `${formatSum(read.grandTotal, locale)} ${currencyUnit(read.currency)}` : '',
      isDouble: read !== null && isKnown,
      problem: !read && t('aiImports.incomplete', 'Its number or total is missing'),
    }
  })
  // Works in the order of the rows, not in that of the choice, and stores one invoice after the
  // other. If one fails, the later ones are not added and `onTaken` is not called.
  const take = async (chosen: readonly string[]) => {
    for (const row of rows.filter(({ id }) => chosen.includes(id))) {
      const owner = ownerOf(row)
      const seller = getIssuer(owner)
      const { taxRate } = seller
      const read = readImportedInvoice(row, taxRate)
      const description = t('invoices.eInvoice.allLines', 'As invoiced')
      const adjustment = t('invoices.eInvoice.adjustment', 'Discounts and surcharges')
      // A project that is not found just leaves the link out; the invoice is added all the same.
      // The name is copied along with the id.
      const project = getRecord(projects, row.projectId ?? '')
      if (read) {
        // The owner is spread after the read fields and so wins over them. The id follows from the
        // row alone, so taking the same row again yields the same id rather than a new one.
        await addImported(
          {
            ...invoiceOfEInvoice(read, { seller, taxRate, description, adjustment }),
            ...(project && { linkedProjectId: project.id, linkedSourceNameSnapshot: project.name }),
            ...owner,
            id: stableId(`document of an assistant ${row.id}`),
            importedFrom: 'ai' as const,
            ownerUid: actingUid(),
          },
          files?.get(row.id),
        )
      }
    }
    await onTaken?.(chosen)
  }
  return (
    <AiImportReview
      entries={entries}
      text={text}
      action={t('aiImports.invoices', 'Add invoices')}
      onTake={take}
      onClose={onClose}
    />
  )
}
