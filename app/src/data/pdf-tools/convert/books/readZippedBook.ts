import { unzipSync } from 'fflate'
import { PdfToolFailure } from '../../toolOutput'
import type { Reader } from '../converter'
import type { BookOptions } from './bookPage'
import { readFb2 } from './readFb2'

/** FB2 books are often handed on packed. */
export const readZippedBook: Reader<BookOptions> = (bytes, options, progress) => {
  let isFound = false
  const files = unzipSync(bytes, {
    filter: ({ name, originalSize }) => {
      if (isFound || !/\.fb2$/i.test(name)) return false
      if (originalSize > 300_000_000) throw new PdfToolFailure('FILE_TOO_LARGE', 'Unpacks to more than fits')
      isFound = true
      return true
    },
  })
  const [book] = Object.values(files)
  if (!book) throw new PdfToolFailure('NO_BOOK', 'There is no book in it')
  return readFb2(book, options, progress)
}
