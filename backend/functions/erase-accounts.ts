import { type Admits, type EdgeFunction, refuse, refuseLike } from '../src/functions/edgeFunction'

export const admits: Admits = 'service'
export const everyMinutes = 6 * 60

/** Erases accounts that were closed 30 days ago, with their files. What fails is tried again the next time. */
const eraseAccounts: EdgeFunction = async (_request, { asService }) => {
  const { data: owners, error } = await asService.rpc('list_accounts_to_erase')
  if (error) return refuseLike(error)
  let erased = 0
  for (const owner of owners as string[]) {
    for (;;) {
      const { data: files, error } = await asService.rpc('list_files_of', { owner })
      if (error) return refuseLike(error)
      const [first] = files as { bucket: string; name: string }[]
      if (!first) break
      const names = (files as (typeof first)[]).filter(({ bucket }) => bucket === first.bucket)
      const removed = await asService.storage.from(first.bucket).remove(names.map(({ name }) => name))
      if (removed.error || !removed.data.length)
        return refuse(500, 'erasing_failed', removed.error?.message ?? `Files stayed in ${first.bucket}.`)
    }
    const gone = await asService.rpc('erase_account', { owner })
    if (gone.error) return refuseLike(gone.error)
    erased += 1
  }
  return Response.json({ erased })
}
export default eraseAccounts
