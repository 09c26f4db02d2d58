import { keepPicture } from '@/data/cloud-storage/keepPicture'
import { localPicture } from '@/data/cloud-storage/pictureNames'
import { readPrivateFile, readStoredFile } from '@/shared/services/privateFiles'
import { createBreather } from '@/shared/utils/inSlices'
import { loadWholeState } from './loadRecords'
import { filesNamedIn, picturesNamedIn } from './namedFiles'

/** A file that records name. Any one of these records says well enough which it is. */
export interface NamedFile {
  path: string
  record: object
}

/** All files that records of this person name, each once. */
export async function listNamedFiles(): Promise<NamedFile[]> {
  const found = new Map<string, object>()
  const breathe = createBreather()
  for (const value of Object.values((await loadWholeState())())) {
    for (const record of Array.isArray(value) ? value : [value]) {
      await breathe()
      if (typeof record !== 'object' || !record || record.deleted) continue // some lists hold names
      for (const path of filesNamedIn(record)) found.set(path, record)
    }
  }
  return [...found].map(([path, record]) => ({ path, record }))
}

interface FetchOptions {
  signal: AbortSignal
  /** Called with the part that is done, from 0 to 1. */
  onProgress: (done: number) => void
}

async function fetchFile({ path, record }: NamedFile): Promise<boolean> {
  const isPicture = (address: string) => localPicture(address) === `{OPFS}:${path}`
  const address = picturesNamedIn(record).find(isPicture)
  return (address ? await keepPicture(address) : await readPrivateFile(path)) !== null
}

/** Brings everything that only the cloud has onto this device. Answers what can't be had. */
export async function fetchFiles({ signal, onProgress }: FetchOptions): Promise<NamedFile[]> {
  const files = await listNamedFiles()
  const lost: NamedFile[] = []
  for (const [index, file] of files.entries()) {
    signal.throwIfAborted()
    if (!(await readStoredFile(file.path)) && !(await fetchFile(file))) lost.push(file)
    onProgress((index + 1) / files.length)
  }
  return lost
}
