import { openCardFolder } from '../copy/cardFolder'

/**
 * Writes a file into a folder of a drive, and answers its name. Nothing is ever overwritten there: where the name is
 * taken, the new file gets a number.
 */
export async function addFile(
  drive: FileSystemDirectoryHandle,
  folderNames: readonly string[],
  fileName: string,
  content: Blob,
): Promise<string> {
  const folder = await openCardFolder(drive, folderNames, { create: true })
  const [, stem = fileName, ending = ''] = /^(.+?)(\.\w+)?$/.exec(fileName) ?? []
  let name = fileName
  for (let count = 2; await folder.find(name); count++) name = `${stem}_${count}${ending}`
  try {
    const { writer } = await folder.create(name)
    await writer.write(content)
    await writer.close()
  } catch (error) {
    await folder.remove(name).catch(() => {}) // The first failure says why.
    throw error
  }
  return name
}
