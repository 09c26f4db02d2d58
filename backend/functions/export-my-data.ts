import type { SupabaseClient } from '@supabase/supabase-js'
import { type EdgeFunction, refuse, refuseLike } from '../src/functions/edgeFunction'

const linkSeconds = 24 * 3600

interface Rows {
  rows: object[]
  /** Leads to the next ones; null after the last. */
  last_key: string[] | null
}

/** The rows of each table, written piece by piece: a large account would fit into no answer and no memory. */
async function* writeTables(asCaller: SupabaseClient, tables: readonly string[]): AsyncGenerator<string> {
  for (const [place, from_table] of tables.entries()) {
    yield `${place ? ',' : ''}${JSON.stringify(from_table)}:[`
    let separator = ''
    let after_key: string[] | null = []
    while (after_key) {
      const { data } = await asCaller.rpc('export_rows', { from_table, after_key }).throwOnError()
      const { rows, last_key }: Rows = data
      for (const row of rows) {
        yield separator + JSON.stringify(row)
        separator = ','
      }
      after_key = last_key
    }
    yield ']'
  }
}

/** All that the server keeps about the caller, with links that open the files for a day. */
const exportMyData: EdgeFunction = async (request, { asCaller }) => {
  const token = request.headers.get('authorization')?.replace(/^Bearer /i, '')
  const [user, tables, files] = await Promise.all([
    asCaller.auth.getUser(token),
    asCaller.rpc('begin_export'),
    asCaller.rpc('list_my_files'),
  ])
  const error = user.error ?? tables.error ?? files.error
  if (error?.code === 'too_many_exports') return refuse(429, error.code, error.message)
  if (error) return refuseLike(error)

  const byBucket = new Map<string, { name: string; bucket: string }[]>()
  for (const file of files.data) byBucket.set(file.bucket, [...(byBucket.get(file.bucket) ?? []), file])
  const linked = await Promise.all(
    [...byBucket].map(async ([bucket, stored]) => {
      const names = stored.map(({ name }) => name)
      const { data } = await asCaller.storage.from(bucket).createSignedUrls(names, linkSeconds)
      return stored.map((file, place) => ({ ...file, url: data?.[place]?.signedUrl ?? null }))
    }),
  )
  const head = { exported_at: new Date().toISOString(), account: user.data.user, files: linked.flat() }
  async function* write() {
    yield `${JSON.stringify(head).slice(0, -1)},"tables":{`
    yield* writeTables(asCaller, tables.data)
    yield '}}'
  }
  const text = write()
  const encoder = new TextEncoder()
  const body = new ReadableStream<Uint8Array>({
    async pull(controller) {
      const { value, done } = await text.next()
      if (done) controller.close()
      else controller.enqueue(encoder.encode(value))
    },
  })
  return new Response(body, { headers: { 'content-type': 'application/json' } })
}
export default exportMyData
