/**
 * Checks for a window, a directory picker and writable file streams in that order, and the first
 * one missing gives the reason.
 */
export type FsAccessSupport =
  { supported: true } | { supported: false; reason: 'not_browser' | 'no_fs_access' | 'no_writable_streams' }

/** Whether this browser can read cards and write to drives. */
export function checkFsAccessSupport(): FsAccessSupport {
  if (typeof window === 'undefined') return { supported: false, reason: 'not_browser' }
  if (!('showDirectoryPicker' in window)) return { supported: false, reason: 'no_fs_access' }
  // `typeof` comes first because reading the prototype of an undeclared global would throw.
  if (typeof FileSystemFileHandle === 'undefined' || !('createWritable' in FileSystemFileHandle.prototype))
    return { supported: false, reason: 'no_writable_streams' }
  return { supported: true }
}
