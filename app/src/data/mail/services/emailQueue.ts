import type { DBSchema } from 'idb'
import { createDatabase } from '@/shared/services/database'
import { storageNames } from '@/shared/services/storageNames'
import { isRecord, nowIso } from '@/shared/utils/plain'
import { afterFailure, type EmailQueueEntry, isDue, type MailFailure } from '../queuedMail'

interface QueueSchema extends DBSchema {
  entries: { key: string; value: EmailQueueEntry }
  /** Bytes: some browsers lose blobs. */
  files: { key: string; value: ArrayBuffer }
}

const database = createDatabase<QueueSchema>(storageNames.databases.emailQueue, 1, (opened) => {
  opened.createObjectStore('entries', { keyPath: 'tempId' })
  opened.createObjectStore('files')
})

export async function openEmailQueueDb() {
  if (typeof indexedDB === 'undefined') throw new Error('IndexedDB not available')
  return database.open().catch((error: unknown) => {
    throw error ?? new Error('Failed to open email queue DB')
  })
}

const types: readonly EmailQueueEntry['type'][] = ['invoice', 'mahnung', 'quote', 'rental', 'callSheet']

type NewEntry = Omit<EmailQueueEntry, 'queuedAt' | 'tries'> & { queuedAt?: string }

/** Keeps a mail with its files, or nothing of it. One with the same id gives way. */
export async function enqueueEmail(
  entry: NewEntry,
  files: ReadonlyMap<string, ArrayBuffer> = new Map(),
): Promise<EmailQueueEntry> {
  if (typeof entry?.tempId !== 'string' || !entry.tempId) throw new Error('enqueueEmail: tempId is required')
  if (!isRecord(entry.sendInput)) throw new Error('enqueueEmail: sendInput is required')
  if (!types.includes(entry.type))
    throw new Error(`enqueueEmail: type must be ${types.map((type) => `"${type}"`).join(' or ')}`)
  const stored = { ...entry, queuedAt: entry.queuedAt ?? nowIso(), tries: 0 }
  const transaction = (await openEmailQueueDb()).transaction(['entries', 'files'], 'readwrite')
  const former = await transaction.objectStore('entries').get(entry.tempId)
  for (const { id } of former?.sendInput.files ?? []) void transaction.objectStore('files').delete(id)
  for (const [id, bytes] of files) void transaction.objectStore('files').put(bytes, id)
  void transaction.objectStore('entries').put(stored)
  await transaction.done
  return stored
}

/** The waiting mails, in the order in which people sent them. */
export async function listEmails(): Promise<EmailQueueEntry[]> {
  const entries = await (await openEmailQueueDb()).getAll('entries')
  return entries.sort((one, other) => one.queuedAt.localeCompare(other.queuedAt))
}

export const readMailFile = async (id: string): Promise<ArrayBuffer | undefined> =>
  (await openEmailQueueDb()).get('files', id)

export async function removeEmail({ tempId, sendInput }: EmailQueueEntry): Promise<void> {
  const transaction = (await openEmailQueueDb()).transaction(['entries', 'files'], 'readwrite')
  for (const { id } of sendInput.files) void transaction.objectStore('files').delete(id)
  void transaction.objectStore('entries').delete(tempId)
  await transaction.done
}

/** Changes a waiting mail if it is still there: somebody may have given it up meanwhile. */
export async function updateEmail(
  tempId: string,
  change: (entry: EmailQueueEntry) => EmailQueueEntry,
): Promise<void> {
  const transaction = (await openEmailQueueDb()).transaction('entries', 'readwrite')
  const entry = await transaction.store.get(tempId)
  if (entry) void transaction.store.put(change(entry))
  await transaction.done
}

export interface DrainOptions {
  /** Hands a mail over and notes it in its record. Both may happen again for the same one. */
  send: (entry: EmailQueueEntry) => Promise<{ messageId: string }>
  /** Whether nobody should get a mail any more. */
  shouldSkip?: (entry: EmailQueueEntry) => boolean | Promise<boolean>
  /** The account whose mails are sent; those of others wait. */
  uid?: string
  onChange?: () => void
}

interface DrainResult {
  succeeded: number
  failed: number
  skipped: number
}

const failureOf = (error: unknown): MailFailure => {
  const { code, message } = Object(error) as { code?: unknown; message?: unknown }
  return { code: String(code ?? ''), message: String(message ?? error), at: nowIso() }
}

let running: Promise<DrainResult> | null = null

/** Sends what waits, one after the other. One that fails holds up no other; without a network all wait. */
export function drainEmailQueue(options: DrainOptions): Promise<DrainResult> {
  if (!options?.send) return Promise.reject(new Error('drainEmailQueue: opts.send is required'))
  running ??= drain(options).finally(() => {
    running = null
  })
  return running
}

async function drain({ send, shouldSkip, uid, onChange }: DrainOptions): Promise<DrainResult> {
  const result: DrainResult = { succeeded: 0, failed: 0, skipped: 0 }
  for (const entry of await listEmails()) {
    if ((uid && entry.uid !== uid) || !isDue(entry, nowIso())) continue
    try {
      const isSkipped = (await shouldSkip?.(entry)) === true
      if (!isSkipped) await send(entry)
      // Last: a page that dies before asks again, and the server answers with the same mail.
      await removeEmail(entry)
      result[isSkipped ? 'skipped' : 'succeeded'] += 1
    } catch (error) {
      const failure = failureOf(error)
      result.failed += 1
      await updateEmail(entry.tempId, (current) => afterFailure(current, failure))
      if (failure.code === 'OFFLINE') break
    } finally {
      onChange?.()
    }
  }
  return result
}
