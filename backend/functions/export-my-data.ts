import { type EdgeFunction, refuse, refuseLike } from '../src/functions/edgeFunction'

const linkSeconds = 24 * 3600

/** All that the server keeps about the caller, with links that open the files for a day. */
const exportMyData: EdgeFunction = async (request, { asCaller }) => {
  const token = request.headers.get('authorization')?.replace(/^Bearer /i, '')
  const [user, tables, files] = await Promise.all([
    asCaller.auth.getUser(token),
    asCaller.rpc('export_my_rows'),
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
  return Response.json({
    exported_at: new Date().toISOString(),
    account: user.data.user,
    tables: tables.data,
    files: linked.flat(),
  })
}
export default exportMyData
