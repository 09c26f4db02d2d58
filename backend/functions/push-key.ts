import { type EdgeFunction, refuse } from '../src/functions/edgeFunction'

export const method = 'GET'

/** Browsers take messages only from whoever holds the other half of this key. */
const pushKey: EdgeFunction = async (_request, { setting }) => {
  const publicKey = setting('PUSH_PUBLIC_KEY')
  return publicKey
    ? Response.json({ publicKey })
    : refuse(501, 'not_set_up', 'This server sends no messages to devices.')
}
export default pushKey
