import type { SupabaseClient } from '@supabase/supabase-js'
import { chatService } from '../chat/chatService'
import { minutesSince } from '../minutesSince'

type Client = Pick<SupabaseClient, 'from'>

/** A comment as the server keeps it. */
export interface CommentRow {
  id: string
  project_id: string
  user_id: string
  /** The comment that began the thread; null for that one itself. */
  thread_id: string | null
  /** A row or a category of the gear list. */
  place_id: string
  /** What it was called when the comment was written. Answers that older versions have kept lack it. */
  place_name?: string | null
  content: string
  /** Whether the whole thread is settled: that stands at the comment that began it. */
  is_settled: boolean
  /** For how long it had waited for a network. Answers that older versions have kept lack it. */
  minutes_before?: number
  created_at: string
}

export interface ProjectComment extends Omit<CommentRow, 'content'> {
  /** The comment's text; null where it can't be read. */
  text: string | null
}

/** What somebody has written, on its way to the server. */
export interface UnsentComment {
  id: string
  projectId: string
  placeId: string
  /** The name of the place as people read it, for those who hear of the comment elsewhere. */
  placeName: string
  threadId: string | null
  text: string
  /** Whom it calls with "@". */
  mentioned: readonly string[]
  /** When it was written, if it had to wait. */
  writtenAt?: number
}

const columns =
  'id, project_id, user_id, thread_id, place_id, place_name, content, is_settled, minutes_before, created_at'
const mostComments = 1000
const longestName = 500

/** Under which a device keeps the comments of a project. */
export const commentsName = (projectId: string): string => `comments.${projectId}`

export async function openComment({ content, ...row }: CommentRow): Promise<ProjectComment> {
  return { ...row, text: await chatService.decryptChatMessage(content, row.project_id) }
}

/** The newest of a project, the newest first. */
export async function fetchComments(client: Client, projectId: string): Promise<ProjectComment[]> {
  const { data } = await client
    .from('project_comments')
    .select(columns)
    .eq('project_id', projectId)
    .order('created_at', { ascending: false })
    .limit(mostComments)
    .throwOnError()
  return Promise.all((data as CommentRow[]).map(openComment))
}

/** Sends a comment; the same id again is the same comment. */
export async function sendComment(client: Client, comment: UnsentComment): Promise<void> {
  const { id, projectId, placeId, placeName, threadId, text, mentioned, writtenAt } = comment
  const { error } = await client.from('project_comments').insert({
    id,
    project_id: projectId,
    place_id: placeId,
    place_name: placeName.slice(0, longestName),
    thread_id: threadId,
    content: await chatService.encryptChatMessage(text, projectId),
    mentioned,
    minutes_before: minutesSince(writtenAt),
  })
  if (error && error.code !== '23505') throw error
}

export async function settleThreads(
  client: Client,
  threadIds: readonly string[],
  isSettled: boolean,
): Promise<void> {
  await client
    .from('project_comments')
    .update({ is_settled: isSettled })
    .in('id', [...threadIds])
    .throwOnError()
}
