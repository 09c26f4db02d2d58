import { type EdgeFunction, readInput, refuse, refuseLike } from '../src/functions/edgeFunction'

const filesOf = new Map([
  [
    'cloud_sync',
    [
      ...['gear-pictures', 'condition-sheets', 'project-documents', 'invoice-papers', 'quote-papers'],
      ...['share-inbox', 'backups', 'einvoice-mails', 'receipts', 'letter-files'],
      ...['damage-report-photos', 'subrental-documents'],
    ],
  ],
])

/** Ends a consent and erases what it allowed to keep: {consent_type, reason}. Safe to repeat after a failure. */
const withdrawConsent: EdgeFunction = async (request, { asCaller }) => {
  const { consent_type, reason = null } = await readInput(request)
  if (typeof consent_type !== 'string')
    return refuse(400, 'validation_failed', 'Say which consent is withdrawn.')
  const { error } = await asCaller.rpc('withdraw_my_consent', { consent: consent_type, reason })
  if (error) return refuseLike(error)

  for (const bucket of filesOf.get(consent_type) ?? []) {
    const { data: files, error } = await asCaller.rpc('list_my_files', { buckets: [bucket] })
    if (error) return refuseLike(error)
    if (!files.length) continue
    const removed = await asCaller.storage
      .from(bucket)
      .remove(files.map(({ name }: { name: string }) => name))
    if (removed.error) return refuse(500, 'erasing_failed', removed.error.message)
  }
  return Response.json({ withdrawn: true })
}
export default withdrawConsent
