import { answerFints } from '../src/fints/answerFints'
import { revoke } from '../src/fints/connections'
import type { EdgeFunction } from '../src/functions/edgeFunction'

/** Ends a connection, and forgets what it knew: {credentialId}. */
const revokeConnection: EdgeFunction = (request, context) =>
  answerFints(request, context, ({ uid, input }) => {
    revoke(uid, input.credentialId)
    return { revoked: true }
  })
export default revokeConnection
