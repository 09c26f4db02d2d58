import type { SupabaseClient } from '@supabase/supabase-js'
import { classifySyncError } from '@/data/sync/outbox/classifySyncError'
import { noteUpload } from '@/data/sync/serverRoom'
import { eventBus } from '@/shared/services/eventBus'

type Bucket = Pick<ReturnType<SupabaseClient['storage']['from']>, 'upload'>
type Answer = Awaited<ReturnType<Bucket['upload']>>
type Options = NonNullable<Parameters<Bucket['upload']>[2]>

const pauseMs = 10 * 60_000

/**
 * The last file for which there was no room. The server says so only once it has the whole file, and what waits is tried
 * with each edit: a phone would send the same film all day.
 */
let refused: { answer: Answer; size: number; at: number } | null = null
eventBus.subscribe('sync:requested', () => {
  refused = null
})

/**
 * The server goes by what the file itself says, whatever else the request calls it. Of a private file that is what the
 * browser makes of its ending: an XML invoice becomes "text/xml", which its bucket refuses.
 */
export async function uploadFile(
  files: Bucket,
  path: string,
  file: Blob,
  { contentType = file.type, upsert = false, ...options }: Options = {},
) {
  if (refused && file.size >= refused.size && Math.abs(Date.now() - refused.at) < pauseMs) {
    noteUpload(refused.answer.error)
    return refused.answer
  }
  const typed = file.type === contentType ? file : new Blob([file], { type: contentType })
  const answer = await files.upload(path, typed, { ...options, contentType, upsert })
  noteUpload(answer.error)
  if (answer.error && classifySyncError(answer.error).kind === 'full')
    refused = { answer, size: file.size, at: Date.now() }
  return answer
}
