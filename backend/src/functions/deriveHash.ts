const toBytes = (text: string) => new TextEncoder().encode(text)
const iterations = 100_000

/** Slow on purpose, for short secrets. The application makes the same, in data/auth/hashText. */
export async function deriveHash(secret: string, salt: string): Promise<Uint8Array> {
  const key = await crypto.subtle.importKey('raw', toBytes(secret), 'PBKDF2', false, ['deriveBits'])
  const how = { name: 'PBKDF2', hash: 'SHA-256', salt: toBytes(salt), iterations }
  return new Uint8Array(await crypto.subtle.deriveBits(how, key, 256))
}
