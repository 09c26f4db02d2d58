import { answerFints } from '../src/fints/answerFints'
import type { EdgeFunction } from '../src/functions/edgeFunction'

/** The banks that this server reaches. */
const institutions: EdgeFunction = (request, context) =>
  answerFints(request, context, ({ banks }) => ({
    institutions: banks.map(({ id, name }) => ({ id, name })),
  }))
export default institutions
