import { hashSecretToHex, hashText } from '../../../common/hashes'
import { networkOf } from '../functions/truncateAddress'

const textOrNull = (value: unknown) => (typeof value === 'string' ? value.slice(0, 200) : null)

/** What the database compares: it knows neither the token of a link nor its password. */
export async function signingLinkProof(
  { token, postalCode, password }: { token?: unknown; postalCode?: unknown; password?: unknown },
  networkAddress: string,
) {
  const secret = textOrNull(password)
  return {
    link_token_hash: await hashText(textOrNull(token) ?? ''),
    postal_code: textOrNull(postalCode),
    link_password_hash: secret ? await hashSecretToHex(secret, `contract-link:${token}`) : null,
    network_hash: await hashText(`${token} ${networkOf(networkAddress)}`),
  }
}

const refusals = new Map<string, [status: number, message: string]>([
  ['missing', [404, 'There is no such link.']],
  ['withdrawn', [410, 'This link was withdrawn.']],
  ['changed', [410, 'The contract has changed since this link was sent.']],
  ['expired', [410, 'This link has expired.']],
  ['signed', [410, 'This contract was signed with this link.']],
  ['wrong', [401, 'Postal code or password is wrong.']],
  ['locked', [429, 'Too many wrong answers. Try again later.']],
  ['other_address', [403, 'The link was sent to another email address.']],
])

/** Says why a link does not open. */
export function tellSigner({ state, seconds }: { state: string; seconds?: number }): Response {
  const [status, error] = refusals.get(state) ?? [500, 'This link could not be checked.']
  return Response.json(
    { valid: false, locked: state === 'locked', code: state, error },
    { status, headers: seconds ? { 'retry-after': String(seconds) } : {} },
  )
}
