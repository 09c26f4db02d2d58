const salt = 'kelvora-recovery-code:'
const iterations = 100_000

/** What the database keeps of a recovery code. The application makes the same, in data/auth/recoveryCodes. */
export async function hashRecoveryCode(code: string, userId: string): Promise<string> {
  const toBytes = (text: string) => new TextEncoder().encode(text)
  const normalized = code.toUpperCase().replace(/[^A-Z0-9]/g, '')
  const key = await crypto.subtle.importKey('raw', toBytes(normalized), 'PBKDF2', false, ['deriveBits'])
  const bits = await crypto.subtle.deriveBits(
    { name: 'PBKDF2', hash: 'SHA-256', salt: toBytes(salt + userId), iterations },
    key,
    256,
  )
  return btoa(String.fromCharCode(...new Uint8Array(bits)))
}
