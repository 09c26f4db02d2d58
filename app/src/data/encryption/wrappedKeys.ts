import { wrap } from 'comlink'
import { type Bytes, fromBase64, open, randomBytes, seal, toBase64 } from './ciphertext'
import { defaultKdfParams, deriveKekBytes } from './deriveKekBytes'
import type { KdfParams } from './encryptionKeysClient'

const saltLength = 16

/** Derives the key in a worker: the page would stand still for as long as it takes. */
async function deriveKek(secret: string, salt: Bytes, params: KdfParams): Promise<CryptoKey> {
  const bytes = typeof Worker === 'undefined' ? await deriveKekBytes(secret, salt, params) : await inWorker()
  return crypto.subtle.importKey('raw', bytes as Bytes, 'AES-GCM', false, ['encrypt', 'decrypt'])

  async function inWorker() {
    const worker = new Worker(new URL('./kek.worker.ts', import.meta.url), { type: 'module' })
    const failed = new Promise<never>((_resolve, reject) => {
      worker.onerror = (event) => reject(new Error(event.message || 'The key could not be derived'))
    })
    try {
      return await Promise.race([wrap<typeof deriveKekBytes>(worker)(secret, salt, params), failed])
    } finally {
      worker.terminate()
    }
  }
}

/** The data key as only this secret opens it, with a salt of its own. */
export async function wrapDek(dek: Bytes, secret: string, params = defaultKdfParams) {
  const salt = randomBytes(saltLength)
  const kek = await deriveKek(secret, salt, params)
  return { salt: toBase64(salt), wrappedDek: toBase64(await seal(kek, dek)) }
}

/** The password, or the recovery key, is another one. */
export class WrongSecretError extends Error {}

export async function unwrapDek(
  wrappedDek: string,
  salt: string,
  secret: string,
  params: KdfParams,
): Promise<Bytes> {
  const kek = await deriveKek(secret, fromBase64(salt), params)
  return open(kek, fromBase64(wrappedDek)).catch(() => {
    throw new WrongSecretError()
  })
}
