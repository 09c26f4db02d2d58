import { config } from '@/shared/services/config'
import { fromBase64 } from './credentialEncryption'

let legacyKey: Promise<CryptoKey | null> | undefined

async function deriveLegacyKey(): Promise<CryptoKey | null> {
  const { legacyPassphrase, legacySalt } = config
  if (!legacyPassphrase || !legacySalt) return null
  const [secret, salt] = [legacyPassphrase, legacySalt].map((text) => new TextEncoder().encode(text))
  const key = await crypto.subtle.importKey('raw', secret as BufferSource, 'PBKDF2', false, ['deriveKey'])
  return crypto.subtle.deriveKey(
    { name: 'PBKDF2', hash: 'SHA-256', iterations: 600_000, salt: salt as BufferSource },
    key,
    { name: 'AES-GCM', length: 256 },
    false,
    ['encrypt', 'decrypt'],
  )
}

/**
 * Unused so far: the password that older versions kept on the device, as "e1:<start value>:<ciphertext>". Their
 * secrets are build settings; without them, and for anything else, the answer is null.
 */
export async function decodeLegacyStoredPassword(stored: unknown): Promise<string | null> {
  if (typeof stored !== 'string' || !stored.startsWith('e1:')) return null
  const [iv, ciphertext, ...rest] = stored.slice(3).split(':')
  if (!iv || !ciphertext || rest.length) return null
  try {
    legacyKey ??= deriveLegacyKey()
    const key = await legacyKey
    if (!key) return null
    const how = { name: 'AES-GCM', iv: fromBase64(iv) }
    return new TextDecoder().decode(await crypto.subtle.decrypt(how, key, fromBase64(ciphertext)))
  } catch {
    return null // damaged, or of another installation
  }
}
