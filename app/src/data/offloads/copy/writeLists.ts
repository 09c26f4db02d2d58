/*
 * Writes two hash lists for a copied card: a new generation in the history inside its folder, and
 * a classic list beside that folder. Both come from one set of entries, made from the files and
 * records of the copy's state. The history goes first, so a chain that can't be read ends the work
 * before either list is written.
 */
import { nowIso } from '@/shared/utils/plain'
import {
  addToChain,
  chainFile,
  generationOf,
  historyFolder,
  nameOfGeneration,
} from '../hash-lists/ascHistory'
import { buildAscMhlV2, buildMhlV11, type MhlCreator, type MhlFile } from '../hash-lists/buildHashLists'
import { type CardFolder, removeHalf } from './cardFolder'
import { changesLater } from './changesLater'
import type { CopyState } from './copyState'

/**
 * Errors other than a missing file are passed on: a name wrongly taken for free would be written
 * over.
 */
const exists = (folder: FileSystemDirectoryHandle, name: string) =>
  folder.getFileHandle(name).then(
    async (handle) => (await handle.getFile()).size > 0, // An empty one is a list whose writing broke off.
    (error: unknown) => {
      if ((error as Error).name === 'NotFoundError') return false
      throw error
    },
  )

/**
 * The text takes its place under the name at `close`. A failure before that can leave the empty
 * file that `getFileHandle` has made, which `exists` counts as missing.
 */
async function write(folder: FileSystemDirectoryHandle, name: string, text: string) {
  await removeHalf(folder, name)
  const writer = await (await folder.getFileHandle(name, { create: true })).createWritable()
  try {
    await writer.write(text)
    await writer.close()
  } catch (error) {
    await writer.abort().catch(() => {}) // The first failure says why.
    throw error
  }
}

async function freeName(folder: FileSystemDirectoryHandle, label: string) {
  for (let count = 1; ; count++) {
    const name = count === 1 ? `${label}.mhl` : `${label}_${count}.mhl`
    if (!(await exists(folder, name))) return name
  }
}

/** A history that the card has brought goes on with the next generation. */
async function writeHistory(directory: FileSystemDirectoryHandle, label: string, list: string, at: string) {
  const history = await directory.getDirectoryHandle(historyFolder, { create: true })
  let latest = 0
  for await (const name of history.keys()) latest = Math.max(latest, generationOf(name))
  const known = (await exists(history, chainFile))
    ? await (await (await history.getFileHandle(chainFile)).getFile()).text()
    : null
  // With generations 1 and 3 in the folder this one becomes 4: gaps aren't filled. Without any, it
  // is 1.
  const name = nameOfGeneration(latest + 1, label, at)
  const chain = await addToChain(known, name, list)
  if (!chain) throw new Error('The history of the card has no readable chain')
  // The list goes before the chain: a break between the two leaves a list that isn't named yet,
  // not a chain that names a missing one.
  await write(history, name, list)
  await write(history, chainFile, chain)
}

/** Writes both lists of what was copied to a drive and read back. */
export async function writeLists({ files, records, job, startedAt }: CopyState, folder: CardFolder) {
  const label = job.folder.at(-1) ?? job.cardLabel
  const listed = files.flatMap(({ path, size, modified }): MhlFile[] => {
    const record = records.get(path)
    // A file without a record, or one that changes later, stands in neither list.
    if (!record || changesLater(path)) return []
    const { xxh64, sha256, hashedAt } = record
    const modificationDate = new Date(modified).toISOString()
    return [{ path, sizeBytes: size, modificationDate, xxhash64be: xxh64, sha256, hashDate: hashedAt }]
  })
  const finishDate = nowIso()
  const creator: MhlCreator = {
    username: job.username || 'unknown',
    hostname: navigator.platform || 'unknown',
    startDate: new Date(startedAt).toISOString(),
    finishDate,
  }
  // This list stands one folder higher, so "Clips/a.mov" becomes "A001/Clips/a.mov" here, while
  // the history keeps the shorter path.
  const beside = listed.map((file) => ({ ...file, path: `${label}/${file.path}` }))
  await writeHistory(folder.directory, label, buildAscMhlV2(listed, creator), finishDate)
  await write(folder.parent, await freeName(folder.parent, label), buildMhlV11(beside, creator))
}
