import { readHelpTerm } from '../../common/helpTerm'
import { type Admits, type EdgeFunction, readInput, refuse, refuseLike } from '../src/functions/edgeFunction'
import { truncateAddress } from '../src/functions/truncateAddress'

/** People without an account search, too. Nothing is kept of who they are. */
export const admits: Admits = 'anybody'

/** Counts what somebody searched for in Help: {term, had_results}. */
const trackHelpSearch: EdgeFunction = async (request, { asService, networkAddress }) => {
  const { term, had_results } = await readInput(request)
  const searched = typeof term === 'string' ? readHelpTerm(term) : null
  if (!searched) return refuse(400, 'validation_failed', 'This is no term to count.')
  const { data: isCounted, error } = await asService.rpc('count_help_search', {
    searched,
    had_results: had_results !== false,
    network: truncateAddress(networkAddress),
  })
  if (error) return refuseLike(error)
  return isCounted
    ? Response.json({ counted: true })
    : refuse(429, 'over_request_rate_limit', 'Too many searches from here. Try again in an hour.')
}
export default trackHelpSearch
