import { toHex } from './toHex'

export const toBytes = (text: string) => new TextEncoder().encode(text)

/** The SHA-256 of a text, in hexadecimal. */
export async function hashText(text: string): Promise<string> {
  return toHex(new Uint8Array(await crypto.subtle.digest('SHA-256', toBytes(text))))
}

const iterations = 100_000

/** A hash that is slow on purpose: nobody finds a short secret by trying all. Null where the browser has none. */
export async function deriveHash(secret: string, salt: string): Promise<Uint8Array | null> {
  const { subtle } = globalThis.crypto ?? {}
  if (!subtle?.importKey || !subtle.deriveBits) return null
  const key = await subtle.importKey('raw', toBytes(secret), 'PBKDF2', false, ['deriveBits'])
  const how = { name: 'PBKDF2', hash: 'SHA-256', salt: toBytes(salt), iterations }
  return new Uint8Array(await subtle.deriveBits(how, key, 256))
}

/** The hash by which this device knows a secret again that it doesn't keep. */
export async function hashSecretToHex(text: string, salt = 'kelvora-secret'): Promise<string> {
  const hash = await deriveHash(text, salt)
  return hash ? toHex(hash) : hashText(text)
}

const plainCode = (code: string) => code.toUpperCase().replace(/[^A-Z0-9]/g, '')

/** What the server keeps of a recovery code. To use one, the code itself is sent: a leaked list must open nothing. */
export async function hashRecoveryCode(code: string, userId: string): Promise<string> {
  const plain = plainCode(code ?? '')
  if (!plain) throw new Error('Recovery code is required')
  if (!userId) throw new Error('User id is required for recovery-code hashing')
  const hash = await deriveHash(plain, `kelvora-recovery-code:${userId}`)
  if (!hash) throw new Error('PBKDF2 is unavailable: recovery codes require a secure context (HTTPS).')
  return btoa(String.fromCharCode(...hash))
}
