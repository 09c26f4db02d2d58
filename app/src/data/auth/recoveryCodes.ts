import { hashRecoveryCode } from '@common/hashes'
import { needClient } from './authService'

const count = 10
/** Letters and digits that are hard to mistake for one another. */
const letters = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789'

/** A new code such as "K7QM-2XRT-9FHB". */
function createCode(): string {
  const picked: string[] = []
  while (picked.length < 12) {
    // The few bytes above would make some letters likelier.
    for (const byte of crypto.getRandomValues(new Uint8Array(24))) {
      if (byte < 256 - (256 % letters.length) && picked.length < 12)
        picked.push(letters[byte % letters.length] ?? '')
    }
  }
  return picked.join('').replace(/(.{4})(?=.)/g, '$1-')
}

/** Ten new codes. The older ones no longer work. */
export async function createRecoveryCodes(userId: string): Promise<string[]> {
  const codes = Array.from({ length: count }, createCode)
  const hashes = await Promise.all(codes.map((code) => hashRecoveryCode(code, userId)))
  const { error } = await (await needClient()).rpc('replace_my_recovery_codes', { hashes })
  if (error) throw error
  return codes
}

export async function countRecoveryCodes(): Promise<number> {
  const { data, error } = await (await needClient()).rpc('count_my_recovery_codes')
  if (error) throw error
  return data ?? 0
}
