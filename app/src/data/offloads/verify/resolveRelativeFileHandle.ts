export type ResolvedFile =
  | { ok: true; handle: FileSystemFileHandle }
  | { ok: false; reason: 'traversal' | 'not_found' | 'not_a_file' | 'io_error'; error?: unknown }

const nameOf = (error: unknown) => (error as Error | null)?.name

/**
 * Opens a file by a path that somebody else has written. Any two dots in a row are refused, also within a name: nothing
 * outside the folder is ever opened.
 */
export async function resolveRelativeFileHandle(
  root: FileSystemDirectoryHandle,
  path: string,
): Promise<ResolvedFile> {
  if (path.includes('..') || path.startsWith('/')) return { ok: false, reason: 'traversal' }
  const segments = path.split('/').filter(Boolean)
  const name = segments.pop()
  if (!name) return { ok: false, reason: 'not_found' }
  let folder = root
  try {
    for (const segment of segments) folder = await folder.getDirectoryHandle(segment)
  } catch (error) {
    const isMissing = nameOf(error) === 'NotFoundError' || nameOf(error) === 'TypeMismatchError'
    return isMissing ? { ok: false, reason: 'not_found' } : { ok: false, reason: 'io_error', error }
  }
  if (typeof folder.getFileHandle !== 'function') return { ok: false, reason: 'not_a_file' }
  try {
    return { ok: true, handle: await folder.getFileHandle(name) }
  } catch (error) {
    if (nameOf(error) === 'NotFoundError') return { ok: false, reason: 'not_found' }
    if (nameOf(error) === 'TypeMismatchError') return { ok: false, reason: 'not_a_file' }
    return { ok: false, reason: 'io_error', error }
  }
}
