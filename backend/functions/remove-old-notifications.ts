import { type Admits, type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'

export const admits: Admits = 'service'
export const everyMinutes = 24 * 60

/** Keeps the lists of notifications from growing for ever. */
const removeOldNotifications: EdgeFunction = async (_request, { asService }) => {
  const { error } = await asService.rpc('remove_old_notifications')
  return error ? refuseLike(error) : Response.json({})
}
export default removeOldNotifications
