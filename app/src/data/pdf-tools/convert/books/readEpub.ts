import { childOf, elementsNamed } from '@/shared/utils/parseXml'
import { PdfToolFailure } from '../../toolOutput'
import type { Reader } from '../converter'
import { LossCounter } from '../losses'
import { attributeOf, type OpenPackage, openPackage, resolvePart } from '../openPackage'
import { BookWriter } from './BookWriter'
import { type BookOptions, bookPage } from './bookPage'
import { decodeMarkup } from './decodeMarkup'
import { readHtml } from './readHtml'

/** Fonts that are only scrambled say nothing about the text. */
function isProtected(book: OpenPackage): boolean {
  const encrypted = book.xml('META-INF/encryption.xml')
  return Boolean(
    encrypted &&
      elementsNamed('EncryptionMethod', encrypted).some(
        (method) =>
          !/obfuscation|idpf\.org\/2008\/embedding|ns\.adobe\.com\/pdf\/enc#RC/.test(
            attributeOf(method, 'Algorithm') ?? '',
          ),
      ),
  )
}

/** The pages of a book in their order, with its title. */
function readSpine(book: OpenPackage): { title?: string; pages: string[] } {
  const container = book.xml('META-INF/container.xml')
  const [rootFile] = container ? elementsNamed('rootfile', container) : []
  const path = resolvePart('', (rootFile && attributeOf(rootFile, 'full-path')) ?? '')
  const root = book.xml(path)
  const manifest = root && childOf(root, 'manifest')
  const spine = root && childOf(root, 'spine')
  if (!manifest || !spine) throw new PdfToolFailure('NO_BOOK', 'There is no book in it')
  const parts = new Map(
    manifest.children.map((item) => {
      const [address = ''] = (attributeOf(item, 'href') ?? '').split('#')
      return [attributeOf(item, 'id'), resolvePart(path, address)]
    }),
  )
  const pages = spine.children.flatMap((item) => parts.get(attributeOf(item, 'idref')) ?? [])
  return {
    title: elementsNamed('title', root)[0]?.text.trim(),
    // Some list each section of a page.
    pages: [...new Set(pages)],
  }
}

export const readEpub: Reader<BookOptions> = (bytes, { paper }, progress) => {
  const book = openPackage(bytes)
  if (isProtected(book)) throw new PdfToolFailure('BOOK_PROTECTED', 'This book is protected')
  const { title, pages } = readSpine(book)
  const writer = new BookWriter()
  const counter = new LossCounter()
  for (const [index, page] of pages.entries()) {
    const found = book.bytes(page)
    if (!found) continue
    const placeOf = (address: string) => {
      const [part = '', id = ''] = address.split('#', 2)
      return `${(part ? resolvePart(page, part) : page).toLowerCase()}#${id}`
    }
    writer.name(placeOf(''))
    readHtml(decodeMarkup(found), {
      writer,
      counter,
      picture: (address) => book.bytes(resolvePart(page, address)),
      nameOf: (id) => placeOf(`#${id}`),
      link: (address) => (/^[a-z][a-z\d+.-]+:/i.test(address) ? address : `#${placeOf(address)}`),
      styleSheet: (address) => {
        const css = book.bytes(resolvePart(page, address))
        return css && decodeMarkup(css)
      },
    })
    progress(index / pages.length)
  }
  const blocks = writer.finish()
  if (!blocks.length) throw new PdfToolFailure('NO_BOOK', 'There is no text in it')
  return { blocks, title, page: bookPage(paper), losses: counter.losses }
}
