/*
 * Keeps recognized texts in IndexedDB, keyed by account and by the hash of the picture. A hit
 * renews the time of last access, which decides both when an entry expires and which ones go first
 * when space runs short. Saving stores the entry, then starts the clearing without waiting for it.
 * Reads and the writes that depend on them share one transaction, so no other write comes between
 * them.
 */
import { dayMs } from '@common/wallTime'
import type { DBSchema } from 'idb'
import { createDatabase } from '@/shared/services/database'
import { reportInfo } from '@/shared/services/logger'
import { storageNames } from '@/shared/services/storageNames'

export interface RecognizedText {
  text: string
  /** The first words, for lists. */
  preview: string
  /** Whether the end is missing, because there was too much. */
  truncated: boolean
}

interface Entry extends RecognizedText {
  userUid: string
  sha256: string
  bytes: number
  lastAccessedAt: number
}

interface CacheSchema extends DBSchema {
  entries: {
    key: [userUid: string, sha256: string]
    value: Entry
    indexes: { lastAccessedAt: number; userUid: string }
  }
}

/**
 * Counts from the last use, not from the first save: a text read every week doesn't expire.
 */
const OCR_CACHE_TTL_MS = 30 * dayMs
const mostBytes = 50 * 1024 * 1024
/** One save clears away no more than this, so that none takes long. */
const mostEvictions = 10

const database = createDatabase<CacheSchema>(storageNames.databases.scannerTexts, 1, (upgraded) => {
  const entries = upgraded.createObjectStore('entries', { keyPath: ['userUid', 'sha256'] })
  entries.createIndex('lastAccessedAt', 'lastAccessedAt')
  entries.createIndex('userUid', 'userUid')
})

async function evictIfOverBudget(): Promise<void> {
  const transaction = (await database.open()).transaction('entries', 'readwrite')
  // The index sorts by last access, so the longest unused come first. With 52 entries of 1 MiB,
  // two are deleted and the loop stops at exactly 50 MiB.
  const entries = await transaction.store.index('lastAccessedAt').getAll()
  let total = entries.reduce((sum, { bytes }) => sum + bytes, 0)
  for (const { userUid, sha256, bytes } of entries.slice(0, mostEvictions)) {
    if (total <= mostBytes) break
    total -= bytes
    void transaction.store.delete([userUid, sha256])
  }
  await transaction.done
}

/** Texts of pictures that were read before. Whoever uses another account here finds none of them. */
export const ocrCache = {
  async get(userUid: string, sha256: string): Promise<RecognizedText | null> {
    // Needs write access although it reads: a fresh entry is stored again with a new time, an
    // expired one deleted.
    const transaction = (await database.open()).transaction('entries', 'readwrite')
    const entry = await transaction.store.get([userUid, sha256])
    const isFresh = entry && entry.lastAccessedAt > Date.now() - OCR_CACHE_TTL_MS
    if (isFresh) void transaction.store.put({ ...entry, lastAccessedAt: Date.now() })
    else if (entry) void transaction.store.delete([userUid, sha256])
    await transaction.done
    return isFresh ? { text: entry.text, preview: entry.preview, truncated: entry.truncated } : null
  },

  async set(userUid: string, sha256: string, result: RecognizedText): Promise<void> {
    // JavaScript strings count in units of two bytes: 1000 of text and 100 of preview make 2200.
    // Keys and other fields are left out, so the budget is an estimate.
    const bytes = 2 * (result.text.length + result.preview.length)
    await (await database.open()).put('entries', {
      ...result,
      userUid,
      sha256,
      bytes,
      lastAccessedAt: Date.now(),
    })
    // Not awaited: the text is already stored, so a failed clearing is reported and doesn't fail
    // the save.
    evictIfOverBudget().catch((error: unknown) =>
      reportInfo({ message: 'Old texts of pictures stay for now', error, source: 'ocrCache' }),
    )
  },

  async clearForUser(userUid: string): Promise<void> {
    const transaction = (await database.open()).transaction('entries', 'readwrite')
    // The index yields the primary keys, pairs of account and hash, so the entries can be deleted
    // without loading their texts.
    for (const key of await transaction.store.index('userUid').getAllKeys(userUid))
      void transaction.store.delete(key)
    await transaction.done
  },
}
