/*
 * Ends one session by its id. The database call runs as the caller, and when it returns no rows
 * the answer is 404 instead of a success that ended nothing.
 */
import { type EdgeFunction, readInput, refuse, refuseLike } from '../src/functions/edgeFunction'

/** Signs one of the caller's devices out: {session_id}. */
const revokeSession: EdgeFunction = async (request, { asCaller }) => {
  const { session_id } = await readInput(request)
  if (typeof session_id !== 'string') return refuse(400, 'validation_failed', 'Say which session ends.')
  const { data, error } = await asCaller.rpc('revoke_my_session', { session: session_id })
  if (error) return refuseLike(error)
  if (!data.length) return refuse(404, 'session_not_found', 'This session has already ended.')
  return Response.json({ revoked: 1 })
}
export default revokeSession
