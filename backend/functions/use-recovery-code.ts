import { hashRecoveryCode } from '../../common/hashes'
import { type Admits, type EdgeFunction, readInput, refuse, refuseLike } from '../src/functions/edgeFunction'

/** A password is enough: whoever calls has lost their second factor. */
export const admits: Admits = 'password'

const refusals: Record<string, [status: number, message: string]> = {
  over_request_rate_limit: [429, 'Too many attempts. Please wait 15 min before trying again.'],
  session_not_found: [401, 'This session has ended.'],
  recovery_code_wrong: [422, 'This recovery code is wrong or was used.'],
}

/** Takes a recovery code and removes all second factors: {code}. The session then counts as a full one. */
const useRecoveryCode: EdgeFunction = async (request, { caller, asService }) => {
  const { code } = await readInput(request)
  if (!caller || typeof code !== 'string' || !/[a-z0-9]/i.test(code))
    return refuse(422, 'recovery_code_wrong', 'Enter a recovery code.')
  const { data: result, error } = await asService.rpc('use_recovery_code', {
    owner: caller.uid,
    session: caller.sessionId,
    code_hash: await hashRecoveryCode(code.slice(0, 100), caller.uid),
  })
  if (error) return refuseLike(error)
  const [status, message] = refusals[result] ?? []
  return status && message ? refuse(status, result, message) : Response.json({ used: true })
}
export default useRecoveryCode
