import { strFromU8, type UnzipFileInfo, unzipSync } from 'fflate'
import { writeCeiling } from '@/data/persistence'
import { reportError, reportWarn } from '@/shared/services/logger'
import { readStoredFile, writePrivateFile } from '@/shared/services/privateFiles'
import { createArchive } from '@/shared/utils/io/createArchive'
import { messageOf } from '@/shared/utils/plain'
import type { OpenRecord } from '@/types'
import { importLimit } from './constants'
import { receiptKeysOf, receiptPath } from './namedReceipts'
import { collectOpfsReferences, pathOfReference, readOpfsPath, writeOpfsPath } from './opfsImages'

const jsonName = 'backup.json'
const imagePrefix = 'images/'
const receiptPrefix = 'receipts/'
const source = 'zipBackup.extractZipBackup'
/** A character takes up to three bytes. */
const longestJson = importLimit * 3
const largestFile = 200 * 2 ** 20
/** No data of ours packs that small: such a file was made to keep the device busy. */
const isHollow = ({ size, originalSize }: UnzipFileInfo) =>
  originalSize > 10 * 2 ** 20 && originalSize > size * 250

/** Easy to read for people, unless that would make the file too long to be read in again. */
export function backupText(payload: OpenRecord): string {
  const text = JSON.stringify(payload, null, 2)
  return text.length > importLimit ? JSON.stringify(payload) : text
}

/** Gets how many of the pictures are packed, and how many there are. */
export type ZipProgress = (done: number, total: number) => void

const filesBetweenReports = 10

/**
 * The state with its images and receipts in one archive. A file that cannot be read is left out. `tables` are for people
 * alone: no import reads them.
 */
export async function buildZipBackup(
  state: OpenRecord,
  onProgress?: ZipProgress,
  tables: Readonly<Record<string, string>> = {},
) {
  const archive = createArchive()
  // Spreadsheets take a text without this mark for one of an older age.
  for (const [name, text] of Object.entries(tables))
    archive.add(name, new TextEncoder().encode(`\uFEFF${text}`))
  let imageCount = 0
  let receiptCount = 0
  archive.add(jsonName, new TextEncoder().encode(backupText(state)))
  const references = [...collectOpfsReferences(state)]
  for (const [index, reference] of references.entries()) {
    if (index % filesBetweenReports === 0) onProgress?.(index, references.length)
    try {
      const { buffer, fileName } = await readOpfsPath(reference)
      archive.add(imagePrefix + fileName, new Uint8Array(buffer))
      imageCount += 1
    } catch (error) {
      reportWarn({
        message: `Skipping image ${reference}: ${messageOf(error)}`,
        source: 'zipBackup.buildZipBackup',
      })
    }
  }
  for (const blobKey of receiptKeysOf(state)) {
    try {
      const receipt = await readStoredFile(receiptPath(blobKey))
      if (!receipt) continue
      archive.add(receiptPrefix + blobKey, new Uint8Array(await receipt.arrayBuffer()))
      receiptCount += 1
    } catch (error) {
      reportWarn({
        message: `Skipping receipt ${blobKey}: ${messageOf(error)}`,
        source: 'zipBackup.buildZipBackup',
      })
    }
  }
  return { blob: archive.finish(), imageCount, receiptCount }
}

/** Unpacks one entry. Sizes are checked before anything is inflated, so that a small file cannot fill the memory. */
function unpack(archive: Uint8Array, name: string, largest: number): Uint8Array<ArrayBuffer> | null {
  const files = unzipSync(archive, {
    filter(file) {
      if (file.name !== name) return false
      if (file.originalSize > largest || isHollow(file)) throw new Error('The file is too large')
      return true
    },
  })
  return (Object.hasOwn(files, name) ? (files[name] as Uint8Array<ArrayBuffer>) : null) ?? null
}

function listEntries(archive: Uint8Array): UnzipFileInfo[] {
  const entries: UnzipFileInfo[] = []
  unzipSync(archive, {
    filter(file) {
      entries.push(file)
      return false
    },
  })
  return entries
}

/** What the server has about a person is no backup: the import says so. */
const accountExportName = 'data.json'

/** The state in an archive; its other files stay where they are. */
export function readZipState(archive: Uint8Array): string {
  const packed = unpack(archive, jsonName, longestJson) ?? unpack(archive, accountExportName, longestJson)
  if (!packed) throw new Error(`ZIP backup does not contain ${jsonName}`)
  return strFromU8(packed)
}

/** Whether the device takes that many bytes more. Unknown room counts as enough. */
async function hasRoomFor(bytes: number): Promise<boolean> {
  const { usage = 0, quota = 0 } = (await navigator.storage?.estimate?.().catch(() => null)) ?? {}
  return !quota || usage + bytes < quota * writeCeiling
}

/**
 * Reads the state out of an archive and puts its files back: images only where the archive's own state refers
 * to them, so that no entry can write elsewhere. Where they would fill the device, none is unpacked.
 */
export async function extractZipBackup(archive: Uint8Array) {
  const json = readZipState(archive)
  const state = parse(json)
  const named = new Set([...collectOpfsReferences(state)].map(pathOfReference))
  const keys = receiptKeysOf(state)
  const entries = listEntries(archive).filter(({ name }) => !name.endsWith('/'))
  const images = entries.filter(
    ({ name }) => name.startsWith(imagePrefix) && named.has(name.slice(imagePrefix.length)),
  )
  const papers = entries.filter(
    ({ name }) => name.startsWith(receiptPrefix) && keys.has(name.slice(receiptPrefix.length)),
  )
  const counts = { imageCount: 0, receiptCount: 0, missingCount: 0 }
  const size = [...images, ...papers].reduce((sum, { originalSize }) => sum + originalSize, 0)
  if (!(await hasRoomFor(size))) {
    reportWarn({ message: 'The files of a backup are too large for this device', source })
    return { json, ...counts, missingCount: images.length + papers.length }
  }
  for (const { name } of images) {
    const path = name.slice(imagePrefix.length)
    try {
      const bytes = unpack(archive, name, largestFile)
      if (bytes) await writeOpfsPath(path, bytes)
      counts.imageCount += 1
    } catch (error) {
      counts.missingCount += 1
      reportError({ message: `Failed to restore file ${path}: ${messageOf(error)}`, error, source })
    }
  }
  for (const { name } of papers) {
    const blobKey = name.slice(receiptPrefix.length)
    try {
      const bytes = unpack(archive, name, largestFile)
      if (!bytes) continue
      await writePrivateFile(receiptPath(blobKey), new Blob([bytes]))
      counts.receiptCount += 1
    } catch (error) {
      counts.missingCount += 1
      reportError({
        message: `Failed to restore bank receipt ${blobKey}: ${messageOf(error)}`,
        error,
        source,
      })
    }
  }
  return { json, ...counts }
}

function parse(json: string): unknown {
  try {
    return JSON.parse(json)
  } catch {
    return null // the import names the failure; here it only means that nothing is referred to
  }
}
