import type { Unzipped } from 'fflate'

/** A bank's archive of a year holds some hundred small files. */
const mostFiles = 400
const mostBytes = 50 * 1024 * 1024

/** The statements among some files: banks pack those of single days into one archive. A range error says it is too large. */
export async function openFiles(files: readonly File[]): Promise<File[]> {
  const opened: File[] = []
  for (const file of files) {
    const isArchive = (await file.slice(0, 4).text()) === 'PK\u0003\u0004'
    if (isArchive) opened.push(...(await unpack(file)))
    else opened.push(file)
  }
  return opened
}

/** Sizes are looked at before anything is unpacked, so that a small file can't fill the memory. */
async function unpack(archive: File): Promise<File[]> {
  const { unzipSync } = await import('fflate')
  let count = 0
  let bytes = 0
  const files: Unzipped = unzipSync(new Uint8Array(await archive.arrayBuffer()), {
    filter: ({ name, originalSize }) => {
      if (!/\.(?:xml|csv|txt)$/i.test(name) || /(?:^|\/)(?:\.|__MACOSX)/.test(name)) return false
      count += 1
      bytes += originalSize
      if (count > mostFiles || bytes > mostBytes) throw new RangeError('This archive is too large')
      return true
    },
  })
  return Object.entries(files).map(([name, content]) => new File([content as BlobPart], name))
}
