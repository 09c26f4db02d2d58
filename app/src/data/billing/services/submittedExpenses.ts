import type { SupabaseClient } from '@supabase/supabase-js'
import { needBackendClient } from '@/data/backendClient'
import { reportError } from '@/shared/services/logger'
import type { SubmittedExpense } from '../expenses/submittedExpense'

const table = 'submitted_expenses'
const pageSize = 500

/** What somebody hands in to the owner of a project. */
interface HandedIn {
  expenseId: string
  projectId: string
  sender: string
  details: object
  /** The name of its file in the cloud. */
  receipt: string | null
}

/** Says why the server refused, such as "expense_has_changed". */
export class SubmittedExpenseError extends Error {
  readonly code: string

  constructor(cause: { code?: string }) {
    super('The server did not take this step', { cause })
    this.code = cause.code ?? ''
  }
}

function fail(error: { code?: string }): never {
  if (error.code !== 'expense_has_changed')
    reportError({ message: 'A handed-in expense did not change', error, source: 'submittedExpenses' })
  throw new SubmittedExpenseError(error)
}

/** Costs that crew hand in to the owner of a project, for whoever is signed in with this client. */
export function createSubmittedExpenses(client: SupabaseClient) {
  /** Reads all pages of the list: what is missing here would be missing in the budget. */
  async function listBy(column: 'crew_uid' | 'owner_uid', uid: string): Promise<SubmittedExpense[]> {
    const rows: SubmittedExpense[] = []
    for (;;) {
      const { data, error } = await client
        .from(table)
        .select()
        .eq(column, uid)
        .order('id')
        .range(rows.length, rows.length + pageSize - 1)
      if (error) return fail(error)
      rows.push(...(data as SubmittedExpense[]))
      if (data.length < pageSize) return rows
    }
  }

  return {
    listOwn: (uid: string) => listBy('crew_uid', uid),
    listReceived: (uid: string) => listBy('owner_uid', uid),

    /** What has changed since then on either side, the oldest first. */
    async listSince(time: string): Promise<SubmittedExpense[]> {
      const { data, error } = await client
        .from(table)
        .select()
        .gt('updated_at', time)
        .order('updated_at')
        .limit(pageSize)
      return error ? fail(error) : (data as SubmittedExpense[])
    },

    async submit({ expenseId, projectId, sender, details, receipt }: HandedIn): Promise<SubmittedExpense> {
      const { data, error } = await client
        .rpc('submit_expense', {
          project: projectId,
          expense: expenseId,
          expense_details: details,
          receipt_file: receipt,
          sender,
        })
        .single()
      return error ? fail(error) : (data as SubmittedExpense)
    },

    /** Fails where it has changed since it was read. */
    async move(
      { id, version }: Pick<SubmittedExpense, 'id' | 'version'>,
      status: SubmittedExpense['status'],
    ): Promise<SubmittedExpense> {
      const { data, error } = await client
        .rpc('move_submitted_expense', { row_id: id, read_version: version, new_status: status })
        .single()
      return error ? fail(error) : (data as SubmittedExpense)
    },
  }
}

export type SubmittedExpenses = ReturnType<typeof createSubmittedExpenses>

/** The submitted expenses for whoever is signed in; throws without a server. */
export const loadSubmittedExpenses = async (): Promise<SubmittedExpenses> =>
  createSubmittedExpenses(await needBackendClient())
