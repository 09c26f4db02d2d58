/*
 * Plays both browser and authenticator for WebAuthn, entirely in memory. Each call builds the
 * client data and authenticator data as raw bytes, then turns every binary field into base64url
 * for a JSON reply. Registration and sign-in share one key pair, one credential id and one
 * counter, so a sign-in verifies only against a registration from the same instance.
 */
import { createHash, generateKeyPairSync, randomBytes, sign } from 'node:crypto'

const hash = (data: string | Buffer) => createHash('sha256').update(data).digest()
const bytes = (...values: number[]) => Buffer.from(values)
/**
 * CBOR puts a short string's length in its first byte, so this holds only for ASCII under 24
 * characters: 'fmt' gives 0x63.
 */
const text = (value: string) => Buffer.concat([bytes(0x60 + value.length), Buffer.from(value)])

/** A passkey in software: answers challenges as a browser would that is open at `origin`. */
export function createSoftPasskey(origin: string) {
  const { privateKey, publicKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  const { x = '', y = '' } = publicKey.export({ format: 'jwk' })
  const id = randomBytes(16)
  let uses = 0

  const describe = (type: 'webauthn.create' | 'webauthn.get', challenge: string) =>
    Buffer.from(JSON.stringify({ type, challenge, origin, crossOrigin: false }))
  function authenticatorData(credential?: Buffer) {
    // Counts registrations too: create then use yields 1, then 2, so the counter keeps rising.
    uses += 1
    const counter = Buffer.alloc(4)
    counter.writeUInt32BE(uses)
    const flags = bytes(credential ? 0x41 : 0x01) // a person was there
    return Buffer.concat([hash(new URL(origin).hostname), flags, counter, credential ?? Buffer.alloc(0)])
  }
  const answer = (response: Record<string, Buffer>) => ({
    id: id.toString('base64url'),
    rawId: id.toString('base64url'),
    type: 'public-key',
    clientExtensionResults: {},
    response: Object.fromEntries(
      Object.entries(response).map(([name, value]) => [name, value.toString('base64url')]),
    ),
  })

  return {
    create(challenge: string) {
      // The public key as CBOR: an elliptic curve key for ES256.
      const key = Buffer.concat([
        bytes(0xa5, 0x01, 0x02, 0x03, 0x26, 0x20, 0x01, 0x21, 0x58, 32),
        Buffer.from(x, 'base64url'),
        bytes(0x22, 0x58, 32),
        Buffer.from(y, 'base64url'),
      ])
      // The id length takes two bytes, high byte first: 0, 16.
      const data = authenticatorData(Buffer.concat([Buffer.alloc(16), bytes(0, id.length), id, key]))
      // The 0x58 header has one length byte; data is 37 + 34 + 77 = 148 bytes, so it fits.
      const attestationObject = Buffer.concat([
        bytes(0xa3),
        text('fmt'),
        text('none'),
        text('attStmt'),
        bytes(0xa0),
        text('authData'),
        bytes(0x58, data.length),
        data,
      ])
      return answer({ clientDataJSON: describe('webauthn.create', challenge), attestationObject })
    },
    use(challenge: string) {
      const clientDataJSON = describe('webauthn.get', challenge)
      const data = authenticatorData()
      // The signature covers these exact bytes, so the same buffers must be returned.
      const signature = sign('sha256', Buffer.concat([data, hash(clientDataJSON)]), privateKey)
      return answer({ clientDataJSON, authenticatorData: data, signature })
    },
  }
}
