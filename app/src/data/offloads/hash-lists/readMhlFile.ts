import { type HashList, type ListFailure, parseHashList } from './parseHashLists'

/** A list of 200,000 files is about as large. */
export const largestList = 64 * 1024 * 1024

const messageOf = (error: unknown, otherwise: string) =>
  (error instanceof Error && error.message) || otherwise

/** Reads a hash list of any kind. It never throws: a list is somebody else's file. */
export async function readMhlFile(
  handle: Partial<Pick<FileSystemFileHandle, 'getFile'>>,
): Promise<HashList | ListFailure> {
  const fail = (code: string, message: string): ListFailure => ({ ok: false, code, message })
  if (typeof handle?.getFile !== 'function') return fail('invalid_handle', 'fileHandle must expose getFile()')
  let file: File
  try {
    file = await handle.getFile()
  } catch (error) {
    return fail('file_unreadable', messageOf(error, 'getFile() rejected'))
  }
  if (file.size > largestList)
    return fail('too_large', `MHL file size ${file.size} exceeds ${largestList} byte cap`)
  try {
    return parseHashList(await file.text())
  } catch (error) {
    return fail('read_failed', messageOf(error, 'file read rejected'))
  }
}
