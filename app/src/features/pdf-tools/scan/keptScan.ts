import { deletePrivateFolder, readStoredFile, writePrivateFile } from '@/shared/services/privateFiles'
import type { ScanPage } from './scanPages'

const folder = 'scan-document'
const listFile = `${folder}/pages.json`
const parts = ['imageBlob', 'filterSourceBlob', 'photoBlob'] as const
type Part = (typeof parts)[number]
const pathOf = (id: string, part: Part) => `${folder}/${id}-${part}.jpg`

/** What lies in the files already, so that a new page doesn't write the other 49 again. */
const written = new WeakMap<Blob, Set<string>>()
let last: Promise<unknown> = Promise.resolve()
/** One after the other; a failure is told, and the next change tries again. */
const inTurn = <Result>(work: () => Promise<Result>): Promise<Result> => {
  const next = last.then(work)
  last = next.catch(() => {})
  return next
}

/** Keeps the pages until the scan is saved or discarded, whatever happens to the window. */
export const keepScan = (pages: readonly ScanPage[]): Promise<void> =>
  inTurn(async () => {
    for (const page of pages) {
      for (const part of parts) {
        const blob = page[part]
        const path = pathOf(page.id, part)
        if (!blob || written.get(blob)?.has(path)) continue
        await writePrivateFile(path, blob)
        // A photo without an outline is its own sheet.
        written.set(blob, new Set(written.get(blob)).add(path))
      }
    }
    const facts = pages.map(({ id, filter, brightness, contrast, corners }) => ({
      id,
      filter,
      brightness,
      contrast,
      corners,
    }))
    await writePrivateFile(listFile, new Blob([JSON.stringify(facts)]))
  })

export const readKeptScan = (): Promise<ScanPage[]> =>
  inTurn(async () => {
    const list = await readStoredFile(listFile)
    if (!list) return []
    const pages: ScanPage[] = []
    for (const facts of JSON.parse(await list.text()) as Omit<ScanPage, Part>[]) {
      const files: Partial<Record<Part, Blob>> = {}
      for (const part of parts) {
        const file = await readStoredFile(pathOf(facts.id, part))
        // In memory: a file that is written again could no longer be read.
        if (file) files[part] = new Blob([await file.arrayBuffer()], { type: 'image/jpeg' })
      }
      const { imageBlob } = files
      if (imageBlob) pages.push({ ...facts, ...files, imageBlob })
    }
    return pages
  })

export const discardKeptScan = (): Promise<void> => inTurn(() => deletePrivateFolder(folder))
