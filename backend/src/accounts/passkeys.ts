import {
  type AuthenticationResponseJSON,
  generateAuthenticationOptions,
  generateRegistrationOptions,
  type RegistrationResponseJSON,
  verifyAuthenticationResponse,
  verifyRegistrationResponse,
  type WebAuthnCredential,
} from '@simplewebauthn/server'
import { Refusal } from '../http/refusal'
import type { Settings } from '../settings'
import type { Person } from './people'

/** A passkey as the database keeps it. */
export interface Passkey {
  id: string
  publicKey: string
  counter: number
  transports?: WebAuthnCredential['transports']
}

/** Passkeys belong to the site where people open the application, whatever a request says of itself. */
const siteOf = ({ publicOrigin }: Settings) => new URL(publicOrigin).hostname

const toOptions = ({ id, transports }: Passkey) => ({ id, ...(transports && { transports }) })

/** What the browser needs to make a new passkey, or to use any that the person has: each device holds its own. */
export async function createPasskeyChallenge(
  settings: Settings,
  person: Person,
  isNew: boolean,
  known: Passkey[],
) {
  if (!isNew) {
    const options = await generateAuthenticationOptions({
      rpID: siteOf(settings),
      allowCredentials: known.map(toOptions),
    })
    return { type: 'request', challenge: options.challenge, credential_options: { publicKey: options } }
  }
  const options = await generateRegistrationOptions({
    rpName: 'Kelvora',
    rpID: siteOf(settings),
    userName: person.email,
    userID: new TextEncoder().encode(person.id),
    excludeCredentials: known.map(toOptions),
    // The passkey comes after the password, so the device need not remember whose it is.
    authenticatorSelection: { residentKey: 'discouraged', userVerification: 'preferred' },
  })
  // Without a word on this the client library asks for keys on a stick alone. Browsers ignore an unknown one.
  const authenticatorSelection = { ...options.authenticatorSelection, authenticatorAttachment: '' }
  const publicKey = { ...options, authenticatorSelection }
  return { type: 'create', challenge: options.challenge, credential_options: { publicKey } }
}

/** The passkey to keep from now on; throws when the answer does not fit the challenge. */
export async function checkPasskey(
  settings: Settings,
  known: Passkey | null,
  challenge: string,
  answer: unknown,
): Promise<Passkey> {
  const expected = {
    expectedChallenge: challenge,
    expectedOrigin: settings.publicOrigin,
    expectedRPID: siteOf(settings),
    requireUserVerification: false, // The password came before.
  }
  try {
    if (known) {
      const { verified, authenticationInfo } = await verifyAuthenticationResponse({
        ...expected,
        response: answer as AuthenticationResponseJSON,
        credential: { ...known, publicKey: new Uint8Array(Buffer.from(known.publicKey, 'base64url')) },
      })
      if (verified) return { ...known, counter: authenticationInfo.newCounter }
    } else {
      const { verified, registrationInfo } = await verifyRegistrationResponse({
        ...expected,
        response: answer as RegistrationResponseJSON,
      })
      if (verified) {
        const { id, publicKey, counter, transports } = registrationInfo.credential
        return { id, publicKey: Buffer.from(publicKey).toString('base64url'), counter, transports }
      }
    }
  } catch {
    // The library throws at each detail that does not fit; none of them is for strangers.
  }
  throw new Refusal(422, 'mfa_verification_failed', 'The passkey was not accepted.')
}
