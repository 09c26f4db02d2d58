/** Both prefixes name their version. A text is taken for an encrypted value by these alone. */
export const entityPrefix = 'kvr-entity-1:'
export const dekPrefix = 'kvr-dek-1:'

export const isCiphertext = (value: unknown): value is string =>
  typeof value === 'string' && (value.startsWith(entityPrefix) || value.startsWith(dekPrefix))

export type Bytes = Uint8Array<ArrayBuffer>

const ivLength = 12
const sliceLength = 8192

export const randomBytes = (length: number): Bytes => crypto.getRandomValues(new Uint8Array(length))

export function toBase64(bytes: Uint8Array): string {
  let text = ''
  // All at once, a large record has more bytes than a function takes arguments.
  for (let start = 0; start < bytes.length; start += sliceLength)
    text += String.fromCharCode(...bytes.subarray(start, start + sliceLength))
  return btoa(text)
}

export function fromBase64(text: string): Bytes {
  const signs = atob(text)
  const bytes = new Uint8Array(signs.length)
  for (let index = 0; index < signs.length; index++) bytes[index] = signs.charCodeAt(index)
  return bytes
}

export function joinBytes(...parts: Uint8Array[]): Bytes {
  const joined = new Uint8Array(parts.reduce((sum, { length }) => sum + length, 0))
  let place = 0
  for (const part of parts) {
    joined.set(part, place)
    place += part.length
  }
  return joined
}

/** The start value, then what AES-GCM makes of the bytes. */
export async function seal(key: CryptoKey, bytes: Bytes): Promise<Bytes> {
  const iv = randomBytes(ivLength)
  return joinBytes(iv, new Uint8Array(await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, bytes)))
}

/** Rejects where the key is another one, or a byte has changed. */
export async function open(key: CryptoKey, sealed: Bytes): Promise<Bytes> {
  const algorithm = { name: 'AES-GCM', iv: sealed.subarray(0, ivLength) }
  return new Uint8Array(await crypto.subtle.decrypt(algorithm, key, sealed.subarray(ivLength)))
}

export const toJsonBytes = (value: unknown): Bytes => new TextEncoder().encode(JSON.stringify(value)) as Bytes
export const fromJsonBytes = (bytes: Uint8Array): unknown => JSON.parse(new TextDecoder().decode(bytes))
