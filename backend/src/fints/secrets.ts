import { randomUUID } from 'node:crypto'

const algorithm = { name: 'RSA-OAEP', hash: 'SHA-256' }

interface ServerKey {
  keyId: string
  publicJwk: JsonWebKey
  privateKey: CryptoKey
}

let current: Promise<ServerKey> | undefined

async function makeKey(): Promise<ServerKey> {
  const parameters = { ...algorithm, modulusLength: 2048, publicExponent: new Uint8Array([1, 0, 1]) }
  const { publicKey, privateKey } = await crypto.subtle.generateKey(parameters, false, ['encrypt', 'decrypt'])
  return { keyId: randomUUID(), publicJwk: await crypto.subtle.exportKey('jwk', publicKey), privateKey }
}

/** Lives as long as the server: nothing that was encrypted with it can be read later. */
export function getServerKey(): Promise<ServerKey> {
  current ??= makeKey()
  return current
}

/** What a device has encrypted for this server; null where it can't be read, as after a restart. */
export async function openEnvelope(envelope: unknown): Promise<string | null> {
  try {
    const { keyId, ct } = JSON.parse(String(envelope)) as { keyId?: unknown; ct?: unknown }
    const key = await getServerKey()
    if (keyId !== key.keyId) return null
    const secret = await crypto.subtle.decrypt(algorithm, key.privateKey, Buffer.from(String(ct), 'base64'))
    return new TextDecoder().decode(secret)
  } catch {
    return null
  }
}
