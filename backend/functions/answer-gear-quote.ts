import { type Admits, type EdgeFunction, readInput, refuse } from '../src/functions/edgeFunction'
import { askGearQuote } from '../src/public-documents/gearquote'

/** Whoever has the link may answer, once. */
export const admits: Admits = 'anybody'

/** {token, accepts}: takes the quote, or says no to it. */
const answerGearQuote: EdgeFunction = async (request, { asService, networkAddress }) => {
  const input = await readInput(request)
  if (typeof input.accepts !== 'boolean')
    return refuse(400, 'validation_failed', 'Say whether the quote is accepted.')
  return askGearQuote({ asService, networkAddress, input }, 'answer_gear_quote', { accepts: input.accepts })
}
export default answerGearQuote
