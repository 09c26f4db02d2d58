import { answerFints } from '../src/fints/answerFints'
import { FintsRefusal, proceed } from '../src/fints/connections'
import { openEnvelope } from '../src/fints/secrets'
import type { EdgeFunction } from '../src/functions/edgeFunction'

/** The next step: {credentialId} with {methodId}, {medium} or {tan}, encrypted; without any it was confirmed elsewhere. */
const proceedWithBank: EdgeFunction = (request, context) =>
  answerFints(request, context, async ({ uid, input: { credentialId, methodId, medium, tan: envelope } }) => {
    const tan = envelope ? await openEnvelope(envelope) : undefined
    if (tan === null) throw new FintsRefusal('FINTS_KEY_EXPIRED', 'The server has a new key. Try again.')
    return proceed(uid, credentialId, {
      ...(tan && { tan }),
      ...(typeof methodId === 'number' && { methodId }),
      ...(typeof medium === 'string' && { medium }),
    })
  })
export default proceedWithBank
