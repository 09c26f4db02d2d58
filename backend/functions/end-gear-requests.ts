import { type Admits, type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'

export const admits: Admits = 'service'
export const everyMinutes = 15

/** Halted gear requests end after a week, and both sides are reminded before. */
const endGearRequests: EdgeFunction = async (_request, { asService }) => {
  const { error } = await asService.rpc('end_gear_requests')
  return error ? refuseLike(error) : Response.json({})
}
export default endGearRequests
