import { deriveHash } from './deriveHash'

/** What the database keeps of a recovery code. The application makes the same, in data/auth/recoveryCodes. */
export async function hashRecoveryCode(code: string, userId: string): Promise<string> {
  const normalized = code.toUpperCase().replace(/[^A-Z0-9]/g, '')
  return btoa(String.fromCharCode(...(await deriveHash(normalized, `kelvora-recovery-code:${userId}`))))
}
