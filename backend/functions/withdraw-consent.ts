import { type EdgeFunction, readInput, refuse, refuseLike } from '../src/functions/edgeFunction'

/** Ends a consent and erases what it allowed to keep: {consent_type, reason}. Safe to repeat after a failure. */
const withdrawConsent: EdgeFunction = async (request, { asCaller, asService }) => {
  const { consent_type, reason = null } = await readInput(request)
  if (typeof consent_type !== 'string')
    return refuse(400, 'validation_failed', 'Say which consent is withdrawn.')
  const { error } = await asCaller.rpc('withdraw_my_consent', { consent: consent_type, reason })
  if (error) return refuseLike(error)

  while (consent_type === 'cloud_sync') {
    const { data, error } = await asCaller.rpc('list_my_synced_files')
    if (error) return refuseLike(error)
    const files = data as { bucket: string; name: string }[]
    const bucket = files[0]?.bucket
    if (!bucket) break
    const names = files.filter((file) => file.bucket === bucket).map(({ name }) => name)
    const removed = await asService.storage.from(bucket).remove(names)
    if (removed.error || !removed.data.length)
      return refuse(500, 'erasing_failed', removed.error?.message ?? `Files stayed in ${bucket}.`)
  }
  return Response.json({ withdrawn: true })
}
export default withdrawConsent
