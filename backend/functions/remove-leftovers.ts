import { type Admits, type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'

export const admits: Admits = 'service'
export const everyMinutes = 24 * 60

/** Removes what only mattered for a while. */
const removeLeftovers: EdgeFunction = async (_request, { asService }) => {
  const { error } = await asService.rpc('remove_leftovers')
  return error ? refuseLike(error) : Response.json({})
}
export default removeLeftovers
