import { reportError, reportWarn } from '@/shared/services/logger'
import { deletePrivateFile, readPrivateFile, writePrivateFile } from '@/shared/services/privateFiles'
import { storageNames } from '@/shared/services/storageNames'
import { pause } from '@/shared/utils/pause'
import { type UnwrappedEnvelope, unwrapStorageEnvelope } from './envelope'
import { compressJson, decompressText, isGzip } from './gzip'

const { latest, previous } = storageNames.backupFiles
/** The share of the origin's quota above which the room is left to the data itself. */
export const writeCeiling = 0.9
const warningPauseMs = 60_000
const readAttempts = 3
const firstRetryMs = 200

const nameOf = (error: unknown) => (error as Error | null)?.name

/**
 * Firefox and Safari offer them in private windows too, and refuse them there. Safari does so with an error that elsewhere
 * passes: only one that stays is a refusal.
 */
export async function hasPrivateFiles(): Promise<boolean> {
  if (typeof navigator === 'undefined' || !navigator.storage?.getDirectory) return false
  for (let attempt = 0; attempt < readAttempts; attempt++) {
    if (attempt) await pause(firstRetryMs)
    const refusal = await navigator.storage.getDirectory().then(() => null, nameOf)
    if (refusal !== 'UnknownError') return refusal !== 'SecurityError'
  }
  return false
}

const pathOf = (fileName: string) => `${storageNames.folders.backups}/${fileName}`

/** The file under its name or, from older versions, uncompressed under the name without ".gz". */
const findFile = async (fileName: string): Promise<File | null> =>
  (await readPrivateFile(pathOf(fileName))) ??
  (fileName.endsWith('.gz') ? readPrivateFile(pathOf(fileName.slice(0, -3))) : null)

async function readText(file: File): Promise<string | null> {
  if (!file.name.endsWith('.gz')) return file.text()
  const bytes = new Blob([await file.arrayBuffer()])
  try {
    return await decompressText(bytes)
  } catch (error) {
    reportError({
      message: 'OPFS decompression failed',
      error,
      source: 'opfs.readFromOpfsFile.decompress',
    })
    // Every byte was read, so the file is damaged for good. Running out of memory says nothing about it.
    if (!(error instanceof RangeError)) await deleteBackupFile(file.name)
    return null
  }
}

function parse(text: string | null): unknown {
  if (!text) return null
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

/** Reads a backup with its times; null when there is none that can be read. */
export async function readFromOpfsFile(fileName: string): Promise<UnwrappedEnvelope | null> {
  if (!(await hasPrivateFiles())) return null
  for (let attempt = 1; ; attempt++) {
    try {
      const file = await findFile(fileName)
      const envelope = unwrapStorageEnvelope(file && parse(await readText(file)))
      return envelope.payload ? envelope : null
    } catch (error) {
      if (nameOf(error) !== 'NotReadableError' || attempt === readAttempts) {
        reportError({ message: 'OPFS read failed', error, source: 'opfs.readFromOpfsFile' })
        return null
      }
      await pause(firstRetryMs * 2 ** (attempt - 1))
    }
  }
}

let warnedAt = Number.NEGATIVE_INFINITY

async function isNearlyFull(fileName: string): Promise<boolean> {
  const estimate = await navigator.storage.estimate?.().catch(() => null) // unknown room counts as enough
  const { usage = 0, quota = 0 } = estimate ?? {}
  if (!quota || usage / quota <= writeCeiling) return false
  if (Date.now() - warnedAt >= warningPauseMs) {
    warnedAt = Date.now()
    reportWarn({
      message: `Skipping OPFS write at >${Math.round(writeCeiling * 100)}% origin quota`,
      context: { fileName },
      source: 'opfs.writeCompressedOpfsFile',
    })
  }
  return true
}

/** Writes a value as compressed JSON; answers false when the disk is too full for backups. */
export async function writeCompressedOpfsFile(fileName: string, value: unknown): Promise<boolean> {
  if (!(await hasPrivateFiles()) || (await isNearlyFull(fileName))) return false
  await writePrivateFile(pathOf(fileName), await compressJson(value))
  if (fileName.endsWith('.gz')) await deleteBackupFile(fileName.slice(0, -3))
  return true
}

/** Keeps the latest backup as the previous one, before a new one takes its place. */
export async function rotateOpfsBackup(): Promise<void> {
  if (!(await hasPrivateFiles())) return
  try {
    const file = await readPrivateFile(pathOf(latest))
    if (!file?.size) return
    const content = new Blob([await file.arrayBuffer()])
    if (await isGzip(content)) return await writePrivateFile(pathOf(previous), content)
    reportWarn({
      message: 'OPFS backup rotation: latest slot looks corrupt (no gzip magic) — preserving previous',
      context: { latestSize: file.size },
      source: 'opfs.rotateOpfsBackup',
    })
  } catch (error) {
    reportError({ message: 'OPFS backup rotation failed', error, source: 'opfs.rotateOpfsBackup' })
  }
}

/** The times of the latest backup, without its content. */
export async function readOpfsBackupMetadata(): Promise<Omit<UnwrappedEnvelope, 'payload'> | null> {
  if (!(await hasPrivateFiles())) return null
  try {
    const file = await readPrivateFile(pathOf(latest))
    if (!file?.size) return null
    const { payload, ...times } = unwrapStorageEnvelope(JSON.parse(await decompressText(file)))
    return payload && times
  } catch (error) {
    reportError({
      message: 'OPFS backup metadata read failed',
      error,
      source: 'opfs.readOpfsBackupMetadata',
    })
    return null
  }
}

export async function listBackupFiles(): Promise<string[]> {
  if (!(await hasPrivateFiles())) return []
  const root = await navigator.storage.getDirectory()
  // Making the folder would fail on a full disk.
  const folder = await root.getDirectoryHandle(storageNames.folders.backups).catch((error: unknown) => {
    if (nameOf(error) === 'NotFoundError') return null
    throw error
  })
  if (!folder) return []
  const names: string[] = []
  for await (const name of folder.keys()) names.push(name)
  return names
}

/** Answers whether the file is gone. */
export const deleteBackupFile = (fileName: string): Promise<boolean> =>
  deletePrivateFile(pathOf(fileName)).then(
    () => true,
    () => false,
  )
