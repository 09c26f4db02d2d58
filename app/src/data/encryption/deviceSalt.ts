import type { DBSchema } from 'idb'
import { createDatabase } from '@/shared/services/database'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { storageNames } from '@/shared/services/storageNames'
import { type Bytes, fromBase64, randomBytes, toBase64 } from './ciphertext'

export const saltLength = 16
const key = storageNames.encryptionSaltKey

let known: Promise<Bytes> | undefined

/** A part of the key that this device encrypts with. It stands in every value, so others can read that too. */
export function getDeviceSalt(): Promise<Bytes> {
  known ??= findSalt().catch((error: unknown) => {
    known = undefined
    throw error
  })
  return known
}

/** Sets the part where nothing can be stored: a new one with each start would be one more key for all devices. */
export const keepDeviceSalt = (salt: Bytes): void => {
  known = Promise.resolve(salt)
}

async function findSalt(): Promise<Bytes> {
  const text = (await keyValueStore.getItem(key).catch(() => null)) ?? readLocal()
  const salt = decode(text) ?? (await readOlderDatabase().catch(() => null)) ?? randomBytes(saltLength)
  await write(toBase64(salt))
  return salt
}

function decode(text: string | null): Bytes | null {
  try {
    const salt = fromBase64(text ?? '')
    return salt.length === saltLength ? salt : null
  } catch {
    return null // not Base64: as good as none
  }
}

function readLocal(): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null // blocked; the other store may have it
  }
}

/** One place is enough: where the other one fails, it is written at the next start. */
async function write(text: string) {
  try {
    localStorage.setItem(key, text)
  } catch {
    // blocked or full
  }
  await keyValueStore.setItem(key, text).catch(() => {})
}

interface SaltSchema extends DBSchema {
  salt: { key: string; value: unknown }
  meta: { key: string; value: unknown }
}

async function readOlderDatabase(): Promise<Bytes | null> {
  if (typeof indexedDB === 'undefined') throw new Error('IndexedDB unavailable')
  const database = createDatabase<SaltSchema>(storageNames.databases.encryptionSalt, 2, (opened) => {
    for (const store of ['salt', 'meta'] as const) {
      if (!opened.objectStoreNames.contains(store)) opened.createObjectStore(store)
    }
  })
  try {
    const opened = await database.open()
    const values = await Promise.all([...opened.objectStoreNames].map((store) => opened.getAll(store)))
    const isSalt = (value: unknown): value is Bytes =>
      value instanceof Uint8Array && value.length === saltLength
    return values.flat().find(isSalt) ?? null
  } finally {
    await database.close()
  }
}
