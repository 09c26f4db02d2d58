import { type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'

/** Signs all of the caller's devices out but the one that asks. */
const revokeOtherSessions: EdgeFunction = async (_request, { asCaller }) => {
  const { data, error } = await asCaller.rpc('revoke_my_other_sessions')
  return error ? refuseLike(error) : Response.json({ revoked: data.length })
}
export default revokeOtherSessions
