import type { CarnetRow } from '@/data/carnet'
import { buildEAtaCsv } from '@/data/carnet'
import type { ResolveDeviceName } from '@/data/carnet/carnetTexts'
import {
  addCarnetItemFiles,
  collectCarnetPhotos,
  createPhotoCache,
} from '@/data/carnet/services/carnetPhotos'
import { makeDocument } from '@/data/pdf'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import { createArchive } from '@/shared/utils/io/createArchive'

interface CarnetExport {
  /** What travels, in the order of its numbers. */
  items: readonly CarnetRow[]
  /** The name of the project or the sub-rental. */
  name: string
  locale: string
  resolveDeviceName?: ResolveDeviceName
  signal?: AbortSignal
  /** Called with how far the work is, from 0 to 1. */
  onProgress?: (done: number) => void
}

/** Everything that the chamber asks for, in one archive. A photo that can't be had is left out and counted. */
export async function exportCarnet({
  items,
  name,
  locale,
  resolveDeviceName,
  signal,
  onProgress,
}: CarnetExport): Promise<{ blob: Blob; skippedPhotos: number }> {
  const archive = createArchive()
  const photoCache = createPhotoCache()
  const photoCount = items.filter(({ photo_url }) => photo_url).length
  const paperSteps = Math.ceil(photoCount / 2)
  const steps = items.length + photoCount + paperSteps
  let done = 0
  const report = () => {
    done += 1
    onProgress?.(done / steps)
  }

  const csv = csvBlob(buildEAtaCsv({ items, resolveDeviceName }))
  archive.add('Warenliste.csv', new Uint8Array(await csv.arrayBuffer()))
  const common = { items, resolveDeviceName, photoCache, signal }
  const { skippedPhotos } = await addCarnetItemFiles({
    ...common,
    folder: { add: (file, ...rest) => archive.add(`Waren/${file}`, ...rest) },
    onItemDone: report,
  })
  if (photoCount) {
    const { itemsWithPhotos } = await collectCarnetPhotos({ ...common, onProgress: report })
    const photos = itemsWithPhotos.filter(({ photo }) => photo)
    if (photos.length) {
      const paper = await makeDocument(
        'carnetPhotos',
        locale,
        { name, photos },
        { signal, onProgress: (part) => onProgress?.((done + part * paperSteps) / steps) },
      )
      await archive.addFile('Fotos.pdf', paper)
    }
  }
  onProgress?.(1)
  return { blob: archive.finish(), skippedPhotos }
}
