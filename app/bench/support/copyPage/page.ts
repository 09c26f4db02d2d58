import type { CopyJob, CopyProgress } from '@/data/offloads'
import { openCardFolder } from '@/data/offloads/copy/cardFolder'
import { copyFile } from '@/data/offloads/copy/copyFile'
import { enumerateFiles } from '@/data/offloads/copy/enumerateFiles'
import { copyReaders, sourceReaders } from '@/data/offloads/copy/fileHashes'
import { hashFileHandle } from '@/data/offloads/copy/hashFileHandle'
import * as copies from '@/data/offloads/services/cardCopies'
import { keepDirectory } from '@/data/offloads/services/directories'
import { verifyDirectory } from '@/data/offloads/services/verifyDirectory'
import { watchPauses } from '../watchPauses'

const isOver = ({ status }: CopyProgress) => !['pending', 'copying', 'verifying'].includes(status)

/** The folders that were dropped last, as a picker would have given them. */
let dropped: Promise<FileSystemDirectoryHandle[]>
document.ondragover = (event) => event.preventDefault()
document.ondrop = (event) => {
  event.preventDefault()
  const items = [...(event.dataTransfer?.items ?? [])] as (DataTransferItem & {
    getAsFileSystemHandle(): Promise<FileSystemDirectoryHandle>
  })[]
  dropped = Promise.all(items.map((item) => item.getAsFileSystemHandle()))
}

async function plan(id: string, folder: string[]): Promise<CopyJob> {
  const [sourceRoot = '', ...drives] = await Promise.all((await dropped).map(keepDirectory))
  const destinations = drives.map((root, index) => ({ root, label: `Drive ${index + 1}` }))
  return { id, cardLabel: folder.at(-1) ?? '', sourceRoot, folder, destinations }
}

const tools = {
  ...copies,
  /** Copies the first of the dropped folders to the others. */
  copy: async (id: string, folder: string[]) => copies.startCopy(await plan(id, folder)),
  /** The same work one file after another, to compare with. */
  async copyInTurn() {
    const [card, drive] = await dropped
    if (!card || !drive) throw new Error('Drop a card and a drive first')
    const { signal } = new AbortController()
    const files = await enumerateFiles(card)
    const folder = await openCardFolder(drive, ['Card'], { create: true })
    const readers = sourceReaders()
    const back = copyReaders()
    const control = { signal, proceed: async () => {}, onWritten() {}, onRead() {} }
    for (const { path, handle } of files)
      await copyFile(await handle.getFile(), path, [{ root: '', folder }], readers, control)
    for (const { path } of files) {
      const copied = await folder.find(path)
      if (copied) await hashFileHandle(copied, back, { signal })
    }
  },
  collisions: async (folder: string[]) =>
    copies.findCollisions(await plan('', folder), new AbortController().signal),
  /** Counts the first of the dropped folders. */
  survey: async () => copies.surveyCard((await plan('', [])).sourceRoot),
  read: (id: string) => copies.getCopies().get(id),
  ended: (id: string) =>
    new Promise<CopyProgress>((resolve) => {
      const look = () => {
        const progress = copies.getCopies().get(id)
        if (!progress || !isOver(progress)) return
        stop()
        resolve(progress)
      }
      const stop = copies.subscribeToCopies(look)
      look()
    }),
  async verify() {
    const [folder] = await dropped
    return folder && (await verifyDirectory(folder, () => {})).ended
  },
}

export type CopyTools = typeof tools
Object.assign(window, { tools, watchPauses })
