import { type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'

/** Closes the caller's account at once; "erase-accounts" erases it 30 days later. */
const deleteAccount: EdgeFunction = async (_request, { asCaller }) => {
  const { error } = await asCaller.rpc('delete_my_account')
  return error ? refuseLike(error) : Response.json({ deleted: true })
}
export default deleteAccount
