/*
 * Calls one database procedure to clean up, then asks a second for old letter files and removes
 * those from storage. An error from either call ends the run before any file is touched.
 */
import { type Admits, type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'

export const admits: Admits = 'service'
export const everyMinutes = 24 * 60

/** Removes what only mattered for a while. */
const removeLeftovers: EdgeFunction = async (_request, { asService }) => {
  const { error } = await asService.rpc('remove_leftovers')
  if (error) return refuseLike(error)
  const { data: files, error: unlisted } = await asService.rpc('list_old_letter_files')
  if (unlisted) return refuseLike(unlisted)
  if (files.length) await asService.storage.from('letter-files').remove(files)
  return Response.json({})
}
export default removeLeftovers
