import { type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'

/** What the caller's devices derive the keys for sensitive records from; the same at every call. */
const getEncryptionSeed: EdgeFunction = async (_request, { asCaller }) => {
  const { data, error } = await asCaller.rpc('get_my_encryption_seed')
  return error ? refuseLike(error) : Response.json({ seedHex: data })
}
export default getEncryptionSeed
