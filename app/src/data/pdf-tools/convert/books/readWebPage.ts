import type { Reader } from '../converter'
import { LossCounter } from '../losses'
import { BookWriter } from './BookWriter'
import { decodeMarkup } from './decodeMarkup'
import { readHtml } from './readHtml'

/** Programs also write web pages, and name them .doc. Their pictures stand elsewhere, and nothing is fetched. */
export const readWebPage: Reader<Record<never, never>> = (bytes) => {
  const writer = new BookWriter()
  const counter = new LossCounter()
  readHtml(decodeMarkup(bytes), {
    writer,
    counter,
    picture: () => undefined,
    nameOf: (id) => id,
    link: (address) => address,
  })
  return { blocks: writer.finish(), losses: counter.losses }
}
