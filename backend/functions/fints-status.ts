import { answerFints } from '../src/fints/answerFints'
import { isConnected } from '../src/fints/connections'
import type { EdgeFunction } from '../src/functions/edgeFunction'

/** Whether a connection still stands: {credentialId}. */
const status: EdgeFunction = (request, context) =>
  answerFints(request, context, ({ uid, input }) => {
    const active = isConnected(uid, input.credentialId)
    return { active, status: active ? 'active' : 'requires_tan' }
  })
export default status
