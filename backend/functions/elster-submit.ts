import { type EdgeFunction, readInput, refuse, refuseLike } from '../src/functions/edgeFunction'
import { askTaxService, notSetUp, readFiling, type TaxAnswer } from '../src/functions/taxService'

const longestSecret = 200_000
const longestJourney = 90_000
const unclear = () =>
  refuse(504, 'filing_unclear', 'Nobody knows yet whether the tax office has it. Ask again in a minute.')

/**
 * Files a return: {xml, datenartVersion, certBase64, pin, token}. The token stands for this one filing: asked again, the
 * function says what became of it, also without a certificate. It files again only what surely never arrived.
 */
const elsterSubmit: EdgeFunction = async (request, context) => {
  const { caller, asService, setting } = context
  if (!setting('ELSTER_URL')) return notSetUp()
  if (!caller) return refuse(401, 'no_authorization', 'Sign in first.')
  const input = await readInput(request)
  const { certBase64, pin, token } = input
  if (typeof token !== 'string' || !/^[\w-]{20,100}$/.test(token))
    return refuse(400, 'validation_failed', 'A filing needs its token.')
  const own = { owner_uid: caller.uid, token }
  const row = () => asService.from('tax_submissions')

  const forget = () => row().delete().match(own).is('answer', null)
  /** Only what was filed is kept: after a wrong PIN the same return is sent again. */
  const settle = async (answer: TaxAnswer) => {
    const { error } = answer.sent ? await row().update({ answer }).match(own) : await forget()
    if (error) console.error(`A filing could not be noted: ${error.code}`)
    return Response.json(answer)
  }

  const { data: known, error } = await row().select('answer, started_at').match(own).maybeSingle()
  if (error) return refuseLike(error)
  if (known?.answer) return Response.json(known.answer)
  if (known) {
    const found = await askTaxService('status', { token }, context)
    if (!found || found.known === undefined) return unclear()
    if (found.known) return settle(found)
    // A filing that the tax service doesn't know may still be on its way.
    if (Date.now() - Date.parse(known.started_at) < longestJourney) return unclear()
    await forget()
  }

  const filing = readFiling(input)
  const isWhole = [certBase64, pin].every(
    (secret) => typeof secret === 'string' && secret && secret.length <= longestSecret,
  )
  if (!isWhole || !filing)
    return refuse(409, 'not_filed', 'It was not filed. Choose your certificate and send it.')
  const { error: isRunning } = await row().insert(own)
  // Another device, or a second press, was faster.
  if (isRunning) return isRunning.code === '23505' ? unclear() : refuseLike(isRunning)
  const answer = await askTaxService(
    'submit',
    { ...filing, certBase64, pin, token, testmode: false },
    context,
  )
  return answer ? settle(answer) : unclear()
}
export default elsterSubmit
