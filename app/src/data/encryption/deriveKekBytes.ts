import type { KdfParams } from './encryptionKeysClient'

/** A third of a second on a laptop: each guess at a password costs as much. */
export const defaultKdfParams: KdfParams = { p: 1, t: 2, m: 32_768 }
const hashLength = 32

/** The bytes of the key that a password, or a recovery key, stands for. */
export async function deriveKekBytes(
  secret: string,
  salt: Uint8Array,
  { p, t, m }: KdfParams = defaultKdfParams,
): Promise<Uint8Array> {
  if (typeof secret !== 'string' || !secret) throw new Error('deriveKekBytes: secret is required')
  if (!(salt instanceof Uint8Array) || !salt.length) throw new Error('deriveKekBytes: salt is required')
  const { argon2id } = await import('hash-wasm')
  return argon2id({
    password: secret,
    salt,
    parallelism: p,
    iterations: t,
    memorySize: m,
    hashLength,
    outputType: 'binary',
  })
}
