import { answerFints } from '../src/fints/answerFints'
import { getServerKey } from '../src/fints/secrets'
import type { EdgeFunction } from '../src/functions/edgeFunction'

/** The key with which devices encrypt what only the bank may know. */
const publicKey: EdgeFunction = (request, context) =>
  answerFints(request, context, async () => {
    const { keyId, publicJwk } = await getServerKey()
    return { keyId, publicJwk }
  })
export default publicKey
