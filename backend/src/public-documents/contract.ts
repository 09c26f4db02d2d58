import { signingLinkProof, tellSigner } from './contractLink'
import type { OpenPublicDocument } from './publicDocument'

/** {token} asks what the reader has to know; with {postalCode, password} it answers the contract, also a signed one. */
const openContract: OpenPublicDocument = async ({ asService, networkAddress, input }) => {
  const proof = await signingLinkProof(input, networkAddress)
  const { data } = await asService.rpc('check_signing_link', proof).throwOnError()
  const { state, ...answer } = data
  if (!['open', 'closed', 'signed'].includes(state)) return tellSigner(data)
  return Response.json({ valid: state !== 'closed', ...answer })
}
export default openContract
