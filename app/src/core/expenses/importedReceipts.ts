import { type AiImportRow, readImportedReceipt } from '@/data/ai'
import type { ExpenseSeed } from '@/data/billing'
import { type Expense, expenses } from '@/data/records/expenses'
import { projects } from '@/data/records/projects'
import { toIsoDay } from '@/shared/utils/dates'
import { stableId } from '@/shared/utils/stableId'
import { ownerOfImport } from '../ai/ownerOfImport'
import { getRecord } from '../records'
import { whenSaved } from '../state'
import { createExpense } from './editExpenses'
import { fieldsOfReading } from './readExpense'

/** What a receipt would become that an assistant has read. Two devices make the same expense of it. */
export function expenseOfImport(row: AiImportRow): Expense {
  const { fields, description } = readImportedReceipt(row)
  const project = getRecord(projects, row.projectId ?? '')
  return {
    id: stableId(`document of an assistant ${row.id}`),
    kind: 'receipt',
    occurredAt: toIsoDay(row.submittedAt),
    ...(fields && fieldsOfReading(fields)),
    ...(description && { description }),
    ...(project && { linkedProjectId: project.id }),
    ...ownerOfImport(row),
  }
}

/** Makes drafts of read receipts, and answers their ids. */
export async function takeImportedReceipts(rows: readonly AiImportRow[]): Promise<string[]> {
  const ids = rows.map((row) => {
    const { id, ...seed } = expenseOfImport(row)
    if (!getRecord(expenses, id)) createExpense(seed as ExpenseSeed, id)
    return id
  })
  await whenSaved()
  return ids
}
