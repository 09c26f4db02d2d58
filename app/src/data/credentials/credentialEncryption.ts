import { toBytes } from '@common/hashes'
import { nowIso } from '@/shared/utils/plain'

/** A secret that only its password opens. */
export interface EncryptedCredential {
  /** Base64 of salt, start value and what AES-GCM made of the text. */
  encrypted: string
  /** The version of the way from the password to the key. */
  version: number
  createdAt: string
}

const derivations: Readonly<Record<number, { hash: string; iterations: number }>> = {
  1: { hash: 'SHA-256', iterations: 600_000 },
}
const currentVersion = 1
const saltLength = 16
const ivLength = 12

type Bytes = Uint8Array<ArrayBuffer>

const random = (length: number): Bytes => crypto.getRandomValues(new Uint8Array(length))

export const fromBase64 = (text: string): Bytes =>
  Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))

async function keyOf(passphrase: string, salt: Bytes, version: unknown): Promise<CryptoKey> {
  const derivation = derivations[Number(version)] ?? derivations[1]
  const secret = await crypto.subtle.importKey('raw', toBytes(passphrase), 'PBKDF2', false, ['deriveKey'])
  return crypto.subtle.deriveKey(
    { name: 'PBKDF2', salt, ...(derivation as { hash: string; iterations: number }) },
    secret,
    { name: 'AES-GCM', length: 256 },
    false,
    ['encrypt', 'decrypt'],
  )
}

export async function encryptApiKey(apiKey: string, passphrase: string): Promise<EncryptedCredential> {
  if (!apiKey || !passphrase) throw new Error('API key and passphrase are required')
  const salt = random(saltLength)
  const iv = random(ivLength)
  const key = await keyOf(passphrase, salt, currentVersion)
  const sealed = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, toBytes(apiKey))
  const bytes = [...salt, ...iv, ...new Uint8Array(sealed)]
  return {
    encrypted: btoa(String.fromCharCode(...bytes)),
    version: currentVersion,
    createdAt: nowIso(),
  }
}

export async function decryptApiKey(
  envelope: Pick<EncryptedCredential, 'encrypted'> & { version?: unknown },
  passphrase: string,
): Promise<string> {
  if (!envelope?.encrypted || !passphrase) throw new Error('Encrypted data and passphrase are required')
  try {
    const bytes = fromBase64(envelope.encrypted)
    const end = saltLength + ivLength
    const key = await keyOf(passphrase, bytes.slice(0, saltLength), envelope.version)
    const how = { name: 'AES-GCM', iv: bytes.slice(saltLength, end) }
    return new TextDecoder().decode(await crypto.subtle.decrypt(how, key, bytes.slice(end)))
  } catch {
    throw new Error('Decryption failed: Invalid passphrase or corrupted data')
  }
}
