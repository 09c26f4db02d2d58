import { type Admits, type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'

export const admits: Admits = 'service'
export const everyMinutes = 24 * 60

/** What nobody has looked at for a week is given up. */
const removeOldAiImports: EdgeFunction = async (_request, { asService }) => {
  const { error } = await asService.rpc('remove_old_ai_imports')
  return error ? refuseLike(error) : Response.json({})
}
export default removeOldAiImports
