import { needBackendClient } from '@/data/backendClient'
import { type AiImportRow, sanitizeAiImportRow } from '../inbox/aiImportRow'

/** What waits, the newest first. The server ends each row after a week. */
export async function listAiImports(): Promise<AiImportRow[]> {
  const { data } = await (await needBackendClient())
    .from('ai_imports')
    .select('id, kind, payload, projectId:project_id, sourceName:source_name, submittedAt:submitted_at')
    .order('submitted_at', { ascending: false })
    .limit(200)
    .throwOnError()
  return data.flatMap((row) => sanitizeAiImportRow(row) ?? [])
}

/** Accepted or not: it waits no longer. */
export async function endAiImports(ids: readonly string[]): Promise<void> {
  await (await needBackendClient()).from('ai_imports').delete().in('id', ids).throwOnError()
}
