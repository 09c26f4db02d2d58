import { answerFints } from '../src/fints/answerFints'
import { connect, FintsRefusal } from '../src/fints/connections'
import { openEnvelope } from '../src/fints/secrets'
import type { EdgeFunction } from '../src/functions/edgeFunction'

/** Opens a connection: {bankId, login, pin}, the last two encrypted for this server. */
const connectBank: EdgeFunction = (request, context) =>
  answerFints(request, context, async ({ uid, input, productId, banks }) => {
    const bank = banks.find(({ id }) => id === input.bankId)
    if (!bank) throw new FintsRefusal('FINTS_UNKNOWN_BANK', 'This server doesn’t know this bank.')
    const login = await openEnvelope(input.login)
    const pin = await openEnvelope(input.pin)
    if (!login || !pin) throw new FintsRefusal('FINTS_KEY_EXPIRED', 'The server has a new key. Try again.')
    return connect(uid, bank, { productId, login, pin })
  })
export default connectBank
