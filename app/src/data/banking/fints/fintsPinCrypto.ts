const algorithm = { name: 'RSA-OAEP', hash: 'SHA-256' }
const algorithmName = 'RSA-OAEP-256'
const version = 1
const shortestModulus = 256

const bytesOf = (base64url: string) =>
  Uint8Array.from(atob(base64url.replace(/-/g, '+').replace(/_/g, '/')), (sign) => sign.charCodeAt(0))

/** Refuses keys with which a PIN would not be safe. */
export async function importFintsServerKey(jwk: unknown): Promise<CryptoKey> {
  if (!jwk || typeof jwk !== 'object') throw new Error('fintsPinCrypto: a public JWK object is required.')
  const { kty, n, e } = jwk as JsonWebKey
  if (kty !== 'RSA' || typeof n !== 'string') throw new Error('fintsPinCrypto: expected an RSA public JWK.')
  if (bytesOf(n).length < shortestModulus)
    throw new Error('fintsPinCrypto: sidecar RSA key is too weak (modulus < 2048-bit).')
  return crypto.subtle.importKey('jwk', { kty, n, ...(e && { e }) }, algorithm, false, ['encrypt'])
}

interface ServerKey {
  keyId?: string
  key?: CryptoKey
  publicJwk?: unknown
}

/** Encrypts a secret so that only the server that has the other half of the key can read it. */
export async function encryptFintsSecret(
  secret: unknown,
  { keyId, key, publicJwk }: ServerKey,
): Promise<string> {
  if (typeof secret !== 'string' || !secret)
    throw new Error('fintsPinCrypto: a non-empty secret string is required.')
  if (typeof keyId !== 'string' || !keyId) throw new Error('fintsPinCrypto: keyId is required.')
  const publicKey = key ?? (await importFintsServerKey(publicJwk))
  const sealed = await crypto.subtle.encrypt(algorithm, publicKey, new TextEncoder().encode(secret))
  const ct = btoa(String.fromCharCode(...new Uint8Array(sealed)))
  return JSON.stringify({ v: version, keyId, alg: algorithmName, ct })
}
