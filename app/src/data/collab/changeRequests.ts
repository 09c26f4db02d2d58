import type { SupabaseClient } from '@supabase/supabase-js'

type Client = Pick<SupabaseClient, 'from' | 'rpc'>

export type ChangeRequestAnswer = 'approved' | 'declined'

/** What a member of a shared project asks the editors to change. */
export interface ChangeRequest {
  id: string
  project_id: string
  user_id: string
  title: string
  content: string
  /** The row of the gear list that it is about. */
  item_id: string | null
  status: 'pending' | ChangeRequestAnswer
  resolved_by: string | null
  resolved_at: string | null
  created_at: string
}

/** A request on its way to the server. */
export type UnsentChangeRequest = Pick<ChangeRequest, 'id' | 'title' | 'content' | 'item_id'> & {
  projectId: string
}

export const longestTitle = 200
export const longestContent = 8000

const columns =
  'id, project_id, user_id, title, content, item_id, status, resolved_by, resolved_at, created_at'
const mostRequests = 1000

/** All requests, the newest first: those to projects that the person edits, and what they have asked themselves. */
export async function fetchChangeRequests(client: Client): Promise<ChangeRequest[]> {
  const { data } = await client
    .from('change_requests')
    .select(columns)
    .order('created_at', { ascending: false })
    .limit(mostRequests)
    .throwOnError()
  return data as ChangeRequest[]
}

/** Sends a request; the same id again is the same request. */
export async function sendChangeRequest(client: Client, request: UnsentChangeRequest): Promise<void> {
  const { projectId, ...fields } = request
  const { error } = await client.from('change_requests').insert({ ...fields, project_id: projectId })
  if (error && error.code !== '23505') throw error
}

/** The first answer counts. False: somebody else has given it. */
export async function answerChangeRequest(
  client: Client,
  request: string,
  answer: ChangeRequestAnswer,
): Promise<boolean> {
  const { data } = await client.rpc('answer_change_request', { request, answer }).throwOnError()
  if (data === null) throw Object.assign(new Error('Only editors answer'), { code: '42501' })
  return data === true
}
