import type { Reader } from '../converter'
import type { FileKind } from '../fileKind'
import type { BookOptions } from './bookPage'

/** Books of all kinds, as their names often tell another one. */
export const bookReaders: Partial<Record<FileKind, () => Promise<Reader<BookOptions>>>> = {
  epub: async () => (await import('./readEpub')).readEpub,
}
