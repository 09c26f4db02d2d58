import { needBackendClient } from '@/data/backendClient'

/** Something that an assistant did with a key. Of records it names the kind and the id alone. */
export interface AssistantCall {
  id: string
  tool: string
  kind: string | null
  recordId: string | null
  /** ISO 8601 */
  at: string
}

export const callsAtOnce = 50

/** The latest calls of a key, which the server keeps for 90 days, and how many there are. */
export async function fetchAssistantCalls(
  keyId: string,
  limit = callsAtOnce,
): Promise<{ calls: AssistantCall[]; count: number }> {
  const client = await needBackendClient()
  const { data, count } = await client
    .from('project_activity_log')
    .select('id, tool:action, kind:target_type, recordId:target_id, at:created_at', { count: 'exact' })
    .is('project_id', null)
    .eq('details->>key', keyId)
    .order('created_at', { ascending: false })
    .limit(limit)
    .throwOnError()
  return { calls: data, count: count ?? data.length }
}
