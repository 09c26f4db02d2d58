/*
 * Moves rows of two tables between a Supabase client and its caller in portions. Reading hands
 * each page to a callback before it asks for the next. Writing and removing send slices of 200 one
 * after another, so a failure throws and leaves the earlier slices done.
 */
import type { SupabaseClient } from '@supabase/supabase-js'

export type TransferTable = 'transfer_sessions' | 'offloads'
export type Row = Record<string, unknown>

type Selection = ReturnType<ReturnType<SupabaseClient['from']>['select']>

const atOnce = 200

/** The server answers no more than it allows at once: reads on until nothing is left. */
export async function readAllRows(
  client: SupabaseClient,
  table: TransferTable,
  choose: (rows: Selection) => Selection,
  take: (rows: readonly Row[]) => void,
): Promise<void> {
  for (let start = 0; ; ) {
    // `id` settles the order among rows with the same `changed_at`: without it a page could repeat
    // or skip some.
    const { data } = await choose(client.from(table).select())
      .order('changed_at')
      .order('id')
      .range(start, start + 999)
      .throwOnError()
    const rows = (data ?? []) as Row[]
    if (!rows.length) return
    take(rows)
    // Moves on by what came, not by 1000: after a page of 500 the next begins at 500.
    start += rows.length
  }
}

export async function writeRows(
  client: SupabaseClient,
  table: TransferTable,
  rows: readonly Row[],
): Promise<void> {
  for (let start = 0; start < rows.length; start += atOnce) {
    await client
      .from(table)
      .upsert(rows.slice(start, start + atOnce) as never, { onConflict: 'owner_id,id' })
      .throwOnError()
  }
}

export async function removeRows(
  client: SupabaseClient,
  table: TransferTable,
  ids: readonly string[],
): Promise<void> {
  for (let start = 0; start < ids.length; start += atOnce) {
    await client
      .from(table)
      .delete()
      .in('id', ids.slice(start, start + atOnce))
      .throwOnError()
  }
}
