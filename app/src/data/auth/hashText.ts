/** SHA-256 in hexadecimal. */
export async function hashText(text: string): Promise<string> {
  // Browsers leave `subtle` undefined on insecure pages.
  if (!globalThis.crypto?.subtle)
    throw new Error('Accounts need a secure page, opened by https or on localhost.')
  const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text))
  // Padding turns byte 10 into "0a", not "a", so the result always has 64 digits.
  return [...new Uint8Array(hash)].map((byte) => byte.toString(16).padStart(2, '0')).join('')
}
