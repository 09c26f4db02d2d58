import { type Admits, type EdgeFunction, readInput } from '../src/functions/edgeFunction'
import { limits } from '../src/limits'
import { signingLinkProof, tellSigner } from '../src/public-documents/contractLink'
import { countPixels } from '../src/public-documents/countPixels'

/** Signers have no account: the link, the postal code and the password are checked with the signature. */
export const admits: Admits = 'anybody'

const largestSignature = 1_000_000
const refuseSignature = (status: number, code: string, error: string) =>
  Response.json({ valid: false, code, error }, { status })

/**
 * Signs a contract: {token, password, signature, name, street, zip, city, country, acceptedTerms, confirmEmail}. The
 * postal code is the one that opened the link.
 */
const submitExternalSignature: EdgeFunction = async (request, { asService, networkAddress }) => {
  const input = await readInput(request)
  const text = (field: string) => String(input[field] ?? '').trim()
  const image = text('signature')
  // The producer's browser draws it.
  if (image.length > largestSignature || countPixels(image) > limits.signaturePixels)
    return refuseSignature(413, 'too_large', 'The picture of the signature is too large.')
  if (!/^data:image\/(png|jpeg|webp);base64,[A-Za-z0-9+/]+=*$/.test(image))
    return refuseSignature(400, 'no_signature', 'The signature is missing.')
  const [name, street, zip, city, country] = ['name', 'street', 'zip', 'city', 'country'].map((field) =>
    text(field).slice(0, 200),
  )
  if (!name || input.acceptedTerms !== true)
    return refuseSignature(400, 'incomplete', 'The name is missing, or the contract was not accepted.')
  const { data } = await asService
    .rpc('sign_by_link', {
      ...(await signingLinkProof({ ...input, postalCode: zip }, networkAddress)),
      signer_email: text('confirmEmail'),
      signer_signature: { image, name, address: { street, zip, city, country } },
    })
    .throwOnError()
  if (data.state === 'wrong') return refuseSignature(403, 'wrong', 'Postal code or password is wrong.')
  return data.state === 'open' ? Response.json({ ok: true, signature: data.signature }) : tellSigner(data)
}
export default submitExternalSignature
