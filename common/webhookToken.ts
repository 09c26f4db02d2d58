import { toHex } from './toHex'

export const webhookScope = 'offshoot-webhook'
/** So many characters of a key are stored readably: they find its row, and people tell their keys apart by them. */
export const webhookPrefixLength = 8

const form = /^sha256\$v1:([0-9a-f]{32}):[0-9a-f]{64}$/

/** The hash that the server keeps of a key. */
export async function hashWebhookToken(
  plaintext: string,
  { salt }: { salt?: Uint8Array } = {},
): Promise<string> {
  if (typeof plaintext !== 'string' || !plaintext)
    throw new Error('hashWebhookToken: plaintext must be a non-empty string')
  const grain =
    salt instanceof Uint8Array && salt.length === 16 ? salt : crypto.getRandomValues(new Uint8Array(16))
  const bytes = new Uint8Array([...grain, ...new TextEncoder().encode(plaintext)])
  const digest = await crypto.subtle.digest('SHA-256', bytes)
  return `sha256$v1:${toHex(grain)}:${toHex(new Uint8Array(digest))}`
}

/** Whether a key is right. The answer takes equally long for every wrong one, so that time betrays nothing. */
export async function matchesWebhookToken(plaintext: string, stored: string): Promise<boolean> {
  const salt = form.exec(stored)?.[1]?.match(/../g)
  if (!salt) return false
  const hash = await hashWebhookToken(plaintext, {
    salt: Uint8Array.from(salt, (byte) => Number(`0x${byte}`)),
  })
  let difference = 0
  for (let index = 0; index < stored.length; index++)
    difference |= stored.charCodeAt(index) ^ hash.charCodeAt(index)
  return difference === 0
}
