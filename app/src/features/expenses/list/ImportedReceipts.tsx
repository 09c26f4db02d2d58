/*
 * Lists what an assistant has read for review, turns the chosen rows into drafts, and opens the
 * first of them with the others queued behind it. The review is built from the imports and the
 * loaded expenses on each render, so it keeps up with both.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import type { AiImports } from '@/core/ai'
import { expenseOfImport, takeImportedReceipts } from '@/core/expenses'
import { useLoaded } from '@/core/records'
import { findDouble } from '@/data/billing'
import { expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { AiImportPendingBanner } from '@/shared/components/ai/AiImportPendingBanner'
import { AiImportReview } from '@/shared/components/ai/AiImportReview'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'

const address = '/accounting/expenses'

/** Receipts that an assistant has read: chosen here, then gone through one by one like any that were taken in. */
export function ImportedReceipts({ imports }: { imports: AiImports }) {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const all = useLoaded(expenses)
  const [isOpen, setIsOpen] = useState(false)
  // A function, so that the search for doubles runs only while the review is open.
  const entries = () =>
    imports.rows.map((row) => {
      // Built only for display at this point; records are made in take.
      const expense = expenseOfImport(row)
      const { vendor, description, occurredAt, amountOriginal, currencyOriginal = 'EUR' } = expense
      return {
        id: row.id,
        title: vendor || description || row.sourceName || t('expenses.receipt.name', 'Receipt'),
        details: [formatDate(occurredAt), row.sourceName].filter(Boolean).join(' · '),
        amount:
          amountOriginal === undefined
            ? ''
            : `${formatSum(amountOriginal, locale)} ${currencyUnit(currencyOriginal)}`,
        isDouble: all.some(({ id }) => id === expense.id) || !!findDouble(expense, all),
      }
    })
  const take = async (chosen: readonly string[]) => {
    // With three chosen, the page of the first opens, the other two form the queue, and the count
    // is 3.
    const [first, ...queue] = await takeImportedReceipts(imports.rows.filter(({ id }) => chosen.includes(id)))
    // Ended only after the drafts were made: if that fails, the imports are still there to be
    // taken again.
    await imports.end(chosen)
    if (first) void navigate(`${address}/${first}`, { state: { queue, count: chosen.length } })
  }
  return (
    <>
      <AiImportPendingBanner surface="expenses" imports={imports} onReview={() => setIsOpen(true)} />
      {isOpen && (
        <AiImportReview
          entries={entries()}
          action={t('aiImports.drafts', 'Make drafts')}
          onTake={take}
          onClose={() => setIsOpen(false)}
        />
      )}
    </>
  )
}
