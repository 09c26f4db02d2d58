import { readImage } from '@/data/cloud-storage'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { reportWarn } from '@/shared/services/logger'
import { createBreather } from '@/shared/utils/inSlices'
import type { Archive } from '@/shared/utils/io/createArchive'
import type { CarnetRow } from '../carnetRows'
import {
  buildCarnetItemSheet,
  displayName,
  itemFileName,
  type ResolveDeviceName,
  serialDisplay,
} from '../carnetTexts'

/** Enough to tell two lenses apart, on a screen and on paper. */
const photoEdge = 1000
/** The largest photo in bytes that goes into the file as it is: there may be a hundred. */
const largestPrinted = 500_000
/** Several are converted at once. */
const photosAhead = 8

/** Answers a photo as PNG or JPEG, which every program reads; null where it can't be had. Asks for each only once. */
export type PhotoCache = (reference: string) => Promise<Blob | null>

export function createPhotoCache(
  read: typeof readImage = readImage,
  toJpeg: (image: Blob) => Promise<Blob> = (image) => convertToJpeg(image, photoEdge),
): PhotoCache {
  const photos = new Map<string, Promise<Blob | null>>()
  const load = async (reference: string) => {
    try {
      const image = await read(reference)
      return image && (/^image\/(png|jpeg)$/.test(image.type) ? image : await toJpeg(image))
    } catch (error) {
      reportWarn({ message: 'A photo could not be converted', error, source: 'carnetPhotos' })
      return null
    }
  }
  return (reference) => {
    const photo = photos.get(reference) ?? load(reference)
    photos.set(reference, photo)
    return photo
  }
}

const aborted = () => new DOMException('Export aborted', 'AbortError')

/** Ends the waiting, whatever the network does. */
function untilAborted<T>(work: Promise<T>, signal?: AbortSignal): Promise<T> {
  if (!signal) return work
  return new Promise((resolve, reject) => {
    const stop = () => reject(aborted())
    if (signal.aborted) return stop()
    signal.addEventListener('abort', stop, { once: true })
    work.then(resolve, reject).finally(() => signal.removeEventListener('abort', stop))
  })
}

/** Starts the work on the next few entries while one is waited for; it must not reject. */
function workAhead<T, R>(
  entries: readonly T[],
  work: (entry: T) => Promise<R>,
): (index: number) => Promise<R> {
  const started: Promise<R>[] = []
  return (index) => {
    for (const entry of entries.slice(started.length, index + photosAhead)) started.push(work(entry))
    return started[index] as Promise<R>
  }
}

export interface CarnetPhoto {
  /** The number of the item in the general list. */
  idx: number
  name: string
  serial_display: string
  /** Missing where it can't be had. */
  photo?: Blob
}

interface Work {
  items: readonly CarnetRow[]
  resolveDeviceName?: ResolveDeviceName
  photoCache: PhotoCache
  signal?: AbortSignal
}

const toPrintable = async (photo: Blob): Promise<Blob> =>
  photo.type === 'image/jpeg' && photo.size <= largestPrinted ? photo : convertToJpeg(photo, photoEdge)

/** The photos for the paper that identifies items without a serial number. */
export async function collectCarnetPhotos({
  items,
  resolveDeviceName,
  photoCache,
  signal,
  onProgress,
  toPrint = toPrintable,
}: Work & {
  onProgress?: (done: number, total: number, skipped: number) => void
  toPrint?: (photo: Blob) => Promise<Blob>
}): Promise<{ itemsWithPhotos: CarnetPhoto[]; skippedPhotos: number }> {
  const itemsWithPhotos: CarnetPhoto[] = []
  let skippedPhotos = 0
  const rows = items.flatMap((row, index) =>
    row.photo_url ? { row, idx: index + 1, photo: row.photo_url } : [],
  )
  const total = rows.length
  const photoAt = workAhead(rows, async ({ photo }) => {
    const image = await photoCache(photo)
    return image ? toPrint(image).catch(() => undefined) : undefined
  })
  const breathe = createBreather()
  for (const [index, { row, idx }] of rows.entries()) {
    if (signal?.aborted) throw aborted()
    const photo = await untilAborted(photoAt(index), signal)
    if (!photo) skippedPhotos += 1
    itemsWithPhotos.push({
      idx,
      name: displayName(row, resolveDeviceName),
      serial_display: serialDisplay(row),
      ...(photo && { photo }),
    })
    onProgress?.(itemsWithPhotos.length, total, skippedPhotos)
    await breathe()
  }
  return { itemsWithPhotos, skippedPhotos }
}

/** A sheet for each item, with its photo beside it. */
export async function addCarnetItemFiles({
  folder,
  items,
  resolveDeviceName,
  photoCache,
  signal,
  onItemDone,
  formatMoney,
}: Work & {
  folder: Pick<Archive, 'add'>
  onItemDone?: () => void
  formatMoney?: (amount: number) => string
}): Promise<{ skippedPhotos: number }> {
  let skippedPhotos = 0
  const photoAt = workAhead(
    items.flatMap(({ photo_url }) => photo_url || []),
    photoCache,
  )
  let photosDone = 0
  const breathe = createBreather()
  for (const [index, row] of items.entries()) {
    if (signal?.aborted) throw aborted()
    const name = displayName(row, resolveDeviceName)
    const base = itemFileName(index + 1, name, serialDisplay(row))
    folder.add(`${base}.txt`, new TextEncoder().encode(buildCarnetItemSheet(row, name, formatMoney)))
    if (row.photo_url) {
      const photo = await untilAborted(photoAt(photosDone), signal)
      photosDone += 1
      if (photo) {
        const extension = photo.type.includes('png') ? 'png' : 'jpg'
        folder.add(`${base}.${extension}`, new Uint8Array(await photo.arrayBuffer()), { isPacked: true })
      } else skippedPhotos += 1
    }
    onItemDone?.()
    await breathe()
  }
  return { skippedPhotos }
}
