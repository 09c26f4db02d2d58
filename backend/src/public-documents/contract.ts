import { signingLinkProof, tellSigner } from './contractLink'
import type { OpenPublicDocument } from './publicDocument'

/** {token} asks what the reader has to know; with {postalCode, password} it answers the contract. */
const openContract: OpenPublicDocument = async ({ asService, input }) => {
  const proof = await signingLinkProof(input.token, input.postalCode, input.password)
  const { data } = await asService.rpc('check_signing_link', proof).throwOnError()
  if (data.state !== 'open' && data.state !== 'closed') return tellSigner(data)
  const { state, ...answer } = data
  return Response.json({ valid: state === 'open', ...answer })
}
export default openContract
