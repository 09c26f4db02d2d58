/*
 * Once a day a single database call does the whole job; which rows go is decided in that
 * procedure, not here.
 */
import { type Admits, type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'

export const admits: Admits = 'service'
export const everyMinutes = 24 * 60

/** Who did what is kept for 90 days. */
const removeOldActivity: EdgeFunction = async (_request, { asService }) => {
  const { error } = await asService.rpc('remove_old_activity')
  return error ? refuseLike(error) : Response.json({})
}
export default removeOldActivity
