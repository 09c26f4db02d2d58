import type { SupabaseClient } from '@supabase/supabase-js'
import { reportError } from '@/shared/services/logger'

export type Tables = Pick<SupabaseClient, 'from'>

export function demandTables(operation: string, client: Tables | null | undefined): Tables {
  if (typeof client?.from !== 'function') throw new Error(`${operation}: a backend client is required`)
  return client
}

export function demandFilled(operation: string, values: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(values)) {
    if (!value) throw new Error(`${operation}: ${name} is required`)
  }
}

/** What services of one table throw and note when the server refuses. */
export const refuseWith =
  (source: string, subject: string) =>
  (
    operation: string,
    action: string,
    error: { message?: string } | null,
    missing = 'unknown error',
  ): never => {
    const detail = error?.message || missing
    reportError({ message: `${operation}: the backend refused to ${action}`, error: detail, source })
    throw new Error(`${subject}: failed to ${action} (${error?.message || 'unknown error'})`)
  }
