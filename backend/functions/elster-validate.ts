import { type EdgeFunction, readInput, refuse } from '../src/functions/edgeFunction'
import { askTaxService, notSetUp, readFiling } from '../src/functions/taxService'

/** Whether the tax office would take a file: {xml, datenartVersion}. Nothing is filed. */
const elsterValidate: EdgeFunction = async (request, context) => {
  if (!context.setting('ELSTER_URL')) return notSetUp()
  const filing = readFiling(await readInput(request))
  if (!filing) return refuse(400, 'validation_failed', 'There is no file to check.')
  const answer = await askTaxService('validate', filing, context)
  if (!answer) return refuse(502, 'service_unavailable', 'The tax service gives no answer. Try again.')
  const { valid, returnCode, errorText } = answer
  return Response.json({ valid, returnCode, errorText })
}
export default elsterValidate
