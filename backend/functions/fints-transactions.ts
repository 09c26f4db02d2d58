import { answerFints } from '../src/fints/answerFints'
import { fetchLines } from '../src/fints/connections'
import type { EdgeFunction } from '../src/functions/edgeFunction'

/** What was booked: {credentialId, account, from}. */
const transactions: EdgeFunction = (request, context) =>
  answerFints(request, context, ({ uid, input: { credentialId, account, from } }) =>
    fetchLines(
      uid,
      credentialId,
      String(account),
      typeof from === 'string' && /^\d{4}-\d\d-\d\d$/.test(from) ? from : null,
    ),
  )
export default transactions
