import type { Reader } from '../converter'
import type { FileKind } from '../fileKind'
import type { BookOptions } from './bookPage'

/** Every tool for books takes all of them, as names often tell another kind. */
export const bookReaders: Partial<Record<FileKind, () => Promise<Reader<BookOptions>>>> = {
  epub: async () => (await import('./readEpub')).readEpub,
  mobi: async () => (await import('./readMobi')).readMobi,
  xml: async () => (await import('./readFb2')).readFb2,
  zip: async () => (await import('./readZippedBook')).readZippedBook,
}
