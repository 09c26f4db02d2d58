import { useMemo } from 'react'
import { useStore } from 'zustand'
import { deleteExpenses, takeReceipts } from '@/core/expenses'
import { getLoaded, useLoaded } from '@/core/records'
import { findDouble } from '@/data/billing'
import type { Changes } from '@/data/changes'
import { type Expense, expenses } from '@/data/records/expenses'
import { clearImportedFiles, type ImportedFile, importedFiles } from './importedFiles'

export interface ImportedRow {
  file: ImportedFile
  expense: Expense | undefined
  /** What says the same and was here before. */
  double: Expense | undefined
  isWanted: boolean
}

/** Of two equal receipts that came together, the later one is marked as the double. */
function rowsOf(files: readonly ImportedFile[], all: readonly Expense[]): ImportedRow[] {
  const ids = files.map((file) => ('expenseId' in file ? file.expenseId : ''))
  const byId = new Map(all.map((expense) => [expense.id, expense]))
  return files.flatMap((file, index) => {
    const expense = 'expenseId' in file ? byId.get(file.expenseId) : undefined
    // Deleted meanwhile, or already gone through.
    if ('expenseId' in file && (!expense || expense.deleted || (expense.status ?? 'draft') !== 'draft'))
      return []
    const later = new Set(ids.slice(index))
    const double =
      'duplicateOf' in file
        ? byId.get(file.duplicateOf)
        : expense &&
          findDouble(
            expense,
            all.filter(({ id }) => !later.has(id)),
          )
    const isDouble = 'duplicateOf' in file || double !== undefined
    return { file, expense, double, isWanted: !('failure' in file) && (file.isWanted ?? !isDouble) }
  })
}

/** The files that came together, with what became of each. */
export function useImportedFiles(): readonly ImportedRow[] {
  const all = useLoaded(expenses)
  const files = useStore(importedFiles, (state) => state.files)
  return useMemo(() => (files.length ? rowsOf(files, all) : []), [files, all])
}

/** Keeps the wanted ones and deletes the drafts of the others. Answers the drafts to go through, and the way back. */
export async function finishImport(
  rows: readonly ImportedRow[],
): Promise<{ ids: string[]; removed: Changes }> {
  const ids: string[] = []
  for (const { file, expense, isWanted } of rows) {
    if (!isWanted) continue
    if (expense) ids.push(expense.id)
    else if ('duplicateOf' in file) {
      const [taken] = await takeReceipts([file.file], { takesDoubles: true })
      if (taken && 'expenseId' in taken) ids.push(taken.expenseId)
    }
  }
  const left = rows.flatMap(({ expense, isWanted }) => (expense && !isWanted ? expense.id : []))
  const removed = deleteExpenses(left.filter((id) => getLoaded(expenses).some((one) => one.id === id)))
  clearImportedFiles()
  return { ids, removed }
}
