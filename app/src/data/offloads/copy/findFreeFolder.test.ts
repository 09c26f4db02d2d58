/*
 * Runs `findFreeFolder` against drives built in memory, one case for each way a folder called A001
 * may already be filled. `withFiles` turns a table of paths and sizes into a directory, and serves
 * for the card as well as for the drives. Names and sizes alone decide the outcome, so the
 * contents are filler.
 */
import { expect, it } from 'vitest'
import { inMemoryStorage } from '../../../../test/privateFileSystem'
import { findFreeFolder } from './findFreeFolder'
import { openFolders } from './folders'

/** A card or a drive with files of some sizes. */
async function withFiles(files: Readonly<Record<string, number>>): Promise<FileSystemDirectoryHandle> {
  const root = (await inMemoryStorage().getDirectory()) as unknown as FileSystemDirectoryHandle
  const folders = openFolders(root, { create: true })
  for (const [path, size] of Object.entries(files)) {
    const { folder, name } = await folders.placeOf(path)
    const writer = await (await folder.getFileHandle(name, { create: true })).createWritable()
    // One "x" is one byte in UTF-8, so the file gets exactly the wanted size.
    await writer.write('x'.repeat(size))
    // What was written shows up in the file only once the writer is closed.
    await writer.close()
  }
  return root
}

const morning = { 'Clips/C1.mov': 70, 'media.xml': 5 }

it.each([
  ['nothing', {}, 'A001'],
  ['the same card before its camera went on', { 'A001/Clips/C1.mov': 70, 'A001/media.xml': 4 }, 'A001'],
  ['the card and a look beside its clips', { 'A001/Clips/C1.mov': 70, 'A001/look.cube': 20 }, 'A001'],
  ['the card of a second unit', { 'A001/Clips/C9.mov': 60, 'A001/media.xml': 5 }, 'A001_2'],
  ['a card whose clips had these names', { 'A001/Clips/C1.mov': 90 }, 'A001_2'],
  ['two other cards', { 'A001/Clips/C8.mov': 60, 'A001_2/Clips/C9.mov': 60 }, 'A001_3'],
])('finds the folder of a card on a drive that has %s', async (_case, there, expected) => {
  // The first drive is empty, so the second alone decides. A clip of 90 where the card has 70
  // counts as -90, and a balance below zero moves the card on to A001_2.
  const found = await findFreeFolder({
    sourceDir: await withFiles({ ...morning, 'Clips/C2.mov': 80 }),
    drives: [await withFiles({}), await withFiles(there)],
    wanted: ['A001'],
    signal: new AbortController().signal,
  })
  expect(found).toEqual([expected])
})
