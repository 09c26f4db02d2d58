/*
 * Encrypts the sensitive collections of an app state entry by entry, and decrypts such a state or
 * a single list. Both directions share one helper that copies the state and replaces just the
 * sensitive keys that are present. On reading, the prefix of a text decides between the data key
 * and the entity key.
 */
import { recordKinds } from '@/data/records'
import { isRecord } from '@/shared/utils/plain'
import type { AppState } from '@/types'
import { dekPrefix, isCiphertext } from './ciphertext'
import { decryptWithDek } from './dataKey'
import { decryptEntity, encryptEntity } from './entityKey'

async function decryptValue(value: unknown, uid: string): Promise<unknown> {
  if (!isCiphertext(value)) return value
  try {
    const plain = value.startsWith(dekPrefix)
      ? (await decryptWithDek(value, uid)).value
      : await decryptEntity(value, uid)
    // The plain value may be ciphertext again, so it goes through once more; any other value ends
    // the recursion.
    return await decryptValue(plain, uid)
  } catch {
    return value // the key may come later: whoever drops it now would delete the record
  }
}

/** Decrypts whatever of a list is encrypted. What can't be read stays a text. */
export async function decryptEntityList(value: unknown, uid: string): Promise<unknown> {
  if (!Array.isArray(value)) return decryptValue(value, uid)
  if (!value.some(isCiphertext)) return value
  const plain = await Promise.all(value.map((entry) => decryptValue(entry, uid)))
  const byId = new Map<unknown, unknown>()
  // Of entries with the same id the last one wins, in the place of the first. An unread text has
  // no id, and its own Symbol keeps it from being merged with others.
  for (const entry of plain) byId.set((isRecord(entry) && entry.id) || Symbol('without id'), entry)
  return [...byId.values()]
}

/** The collections that leave the main database only encrypted. */
export const sensitiveKeys: readonly string[] = [...recordKinds.values()]
  .filter(({ isSensitive }) => isSensitive)
  .map(({ key }) => key)

async function changeSensitive(
  state: Partial<AppState>,
  change: (value: unknown) => Promise<unknown>,
): Promise<Partial<AppState>> {
  const present = sensitiveKeys.filter((key) => state[key] !== undefined)
  const changed = await Promise.all(present.map(async (key) => [key, await change(state[key])] as const))
  return { ...state, ...Object.fromEntries(changed) }
}

export function encryptState(state: Partial<AppState>, uid: string): Promise<Partial<AppState>> {
  // What could not be read earlier is still ciphertext and goes out unchanged, not wrapped twice.
  const encrypt = async (value: unknown) => (isCiphertext(value) ? value : encryptEntity(value, uid))
  return changeSensitive(state, (value) =>
    Array.isArray(value) ? Promise.all(value.map(encrypt)) : encrypt(value),
  )
}

export const decryptState = (state: Partial<AppState>, uid: string): Promise<Partial<AppState>> =>
  changeSensitive(state, (value) => decryptEntityList(value, uid))
