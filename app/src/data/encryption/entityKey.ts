/*
 * Encrypts single values with AES-GCM, under a key that PBKDF2 derives from the uid and the server
 * seed. Each text carries the salt it was written with, so another device of the same person can
 * derive the same key. Derived keys are shared by all calls through one map.
 */
import {
  type Bytes,
  entityPrefix,
  fromBase64,
  fromJsonBytes,
  joinBytes,
  open,
  seal,
  toBase64,
  toJsonBytes,
} from './ciphertext'
import { getDeviceSalt, saltLength } from './deviceSalt'
import { seedFor } from './serverSeed'

/**
 * The number is not stored in the texts: with another one here, those written before would no
 * longer open.
 */
const defaultIterations = 100_000
const known = new Map<string, Promise<CryptoKey>>()

/** The key that one device encrypts a person's records with. Deriving it takes a moment, so it is remembered. */
export function deriveEntityKey(
  uid: string,
  salt: Bytes,
  seed?: string,
  iterations = defaultIterations,
): Promise<CryptoKey> {
  const input = [uid, toBase64(salt), seed ?? '', iterations].join(':')
  const key = known.get(input) ?? derive()
  // Keeps the promise, not the finished key, so calls at the same time wait for one derivation.
  known.set(input, key)
  return key

  async function derive() {
    const secret = new TextEncoder().encode(seed ? `${uid}:${seed}` : uid)
    const material = await crypto.subtle.importKey('raw', secret, 'PBKDF2', false, ['deriveKey'])
    const algorithm = { name: 'PBKDF2', hash: 'SHA-256', salt, iterations }
    const result = { name: 'AES-GCM', length: 256 }
    return crypto.subtle.deriveKey(algorithm, material, result, false, ['encrypt', 'decrypt'])
  }
}

/** Encrypts for whoever can sign in to the account. */
export async function encryptEntity(entity: unknown, uid: string): Promise<string> {
  if (!uid) throw new Error('entityEncryption: uid is required')
  const salt = await getDeviceSalt()
  const key = await deriveEntityKey(uid, salt, await seedFor(uid))
  return entityPrefix + toBase64(joinBytes(salt, await seal(key, toJsonBytes(entity))))
}

export async function decryptEntity(text: string, uid: string): Promise<unknown> {
  const bytes = fromBase64(text.slice(entityPrefix.length))
  // The salt comes from the text, as another device may have written it; the sealed bytes follow
  // it.
  const key = await deriveEntityKey(uid, bytes.slice(0, saltLength), await seedFor(uid))
  return fromJsonBytes(await open(key, bytes.subarray(saltLength)))
}
