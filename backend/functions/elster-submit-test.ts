import { type EdgeFunction, readInput, refuse } from '../src/functions/edgeFunction'
import { askTaxService, notSetUp, readFiling } from '../src/functions/taxService'

/** Sends a file that the tax office throws away: {xml, datenartVersion, certKey}, the key naming a certificate there. */
const elsterSubmitTest: EdgeFunction = async (request, context) => {
  if (!context.setting('ELSTER_URL')) return notSetUp()
  const input = await readInput(request)
  const filing = readFiling(input)
  // Without the mark for tests the tax office would take the filing for a real one.
  if (!filing?.xml.includes('<Testmerker>')) return refuse(400, 'validation_failed', 'This is no test file.')
  const certKey = typeof input.certKey === 'string' ? input.certKey.slice(0, 200) : null
  const answer = await askTaxService('submit', { ...filing, certKey, testmode: true }, context)
  return answer
    ? Response.json(answer)
    : refuse(502, 'service_unavailable', 'The tax service gives no answer. Try again.')
}
export default elsterSubmitTest
