import type { SupabaseClient } from '@supabase/supabase-js'
import { noteUpload } from '@/data/sync/serverRoom'

type Bucket = Pick<ReturnType<SupabaseClient['storage']['from']>, 'upload'>

/**
 * The server goes by what the file itself says, whatever else the request calls it. Of a private file that is what the
 * browser makes of its ending: an XML invoice becomes "text/xml", which its bucket refuses.
 */
export async function uploadFile(
  files: Bucket,
  path: string,
  file: Blob,
  { contentType = file.type, upsert = false }: { contentType?: string; upsert?: boolean } = {},
) {
  const typed = file.type === contentType ? file : new Blob([file], { type: contentType })
  const answer = await files.upload(path, typed, { contentType, upsert })
  noteUpload(answer.error)
  return answer
}
