import { Parser } from 'htmlparser2'
import { fromBase64 } from '../../../encryption/ciphertext'
import { PdfToolFailure } from '../../toolOutput'
import type { Reader } from '../converter'
import { LossCounter } from '../losses'
import { BookWriter } from './BookWriter'
import { type BookOptions, bookPage } from './bookPage'
import { decodeMarkup } from './decodeMarkup'
import { readPage } from './readHtml'

/** Elements of the book and what they are in a web page; all others only hold text. */
const elements: Readonly<Record<string, string>> = {
  strong: 'b',
  emphasis: 'i',
  strikethrough: 's',
  sub: 'sub',
  sup: 'sup',
  p: 'p',
  v: 'p',
  date: 'p',
  cite: 'blockquote',
  epigraph: 'blockquote',
  poem: 'blockquote',
  stanza: 'div',
  a: 'a',
  image: 'img',
  table: 'table',
  tr: 'tr',
  td: 'td',
  th: 'th',
}

interface Section {
  isNotes: boolean
  /** Something else than titles stands in it already. */
  hasText: boolean
}

export const readFb2: Reader<BookOptions> = (bytes, { paper }) => {
  const pictures = new Map<string, string>()
  const text = decodeMarkup(bytes).replace(
    /<binary\b([^>]*)>([^<]*)<\/binary>/g,
    (_, attributes: string, data: string) => {
      pictures.set(/\bid\s*=\s*["']([^"']*)/.exec(attributes)?.[1] ?? '', data)
      return ''
    },
  )
  if (!/<(\w+:)?FictionBook\b/.test(text)) throw new PdfToolFailure('NO_BOOK', 'There is no book in it')
  const writer = new BookWriter()
  const counter = new LossCounter({ isEndMissing: !/<\/(\w+:)?FictionBook\s*>/.test(text) })
  const page = readPage({
    writer,
    counter,
    picture: (address) => {
      const data = pictures.get(address.replace(/^#/, ''))
      return data ? fromBase64(data.replace(/[^a-z\d+/]/gi, '')) : undefined
    },
    nameOf: (id) => id,
    link: (address) => address,
  })
  const sections: Section[] = []
  const path: string[] = []
  let title = ''
  /** Lines of the heading that is being read. */
  let headingLines = -1
  const headingName = () => {
    if (sections.at(-1)?.isNotes) return 'b'
    return sections.length === 1 ? 'title' : `h${Math.min(4, sections.length - 1)}`
  }

  const open = (name: string, given: Readonly<Record<string, string>>) => {
    const attributes: Record<string, string> = {}
    for (const [key, value] of Object.entries(given)) attributes[key.slice(key.indexOf(':') + 1)] = value
    const isShown =
      !path.includes('description') || (path.includes('title-info') && path.includes('coverpage'))
    path.push(name)
    if (!isShown || name === 'description') return
    const parent = sections.at(-1)
    if (name === 'body' || name === 'section') {
      const isNotes =
        name === 'body' ? /notes|comments/.test(attributes.name ?? '') : Boolean(parent?.isNotes)
      // A part begins on a page of its own, and so does its first chapter; what divides a chapter doesn't.
      if (name === 'body' || !(isNotes || sections.some((section) => section.hasText))) writer.startPage()
      sections.push({ isNotes, hasText: false })
      if (attributes.id) writer.name(attributes.id)
    } else if (name === 'title') {
      headingLines = 0
      page.open(headingName(), { align: sections.length === 1 ? 'center' : '' })
    } else if (headingLines >= 0 && name === 'p') {
      if (headingLines++) writer.breakLine()
    } else if (name === 'empty-line') {
      page.open('p', {})
      page.text('\u00A0')
      page.close('p')
    } else if (name === 'subtitle')
      page.open('p', { ...attributes, align: 'center', style: 'font-weight: bold' })
    else if (name === 'text-author') page.open('p', { ...attributes, align: 'right' })
    else if (elements[name]) {
      if (parent && name !== 'image') parent.hasText = true
      const style = name === 'a' && attributes.type === 'note' ? 'vertical-align: super' : ''
      page.open(elements[name], { ...attributes, style })
    }
  }
  const close = (name: string) => {
    path.pop()
    if (path.includes('description') && !path.includes('coverpage')) return
    if (name === 'body' || name === 'section') sections.pop()
    else if (name === 'title') {
      page.close(headingName())
      headingLines = -1
    } else if (headingLines >= 0 && name === 'p') return
    else if (name === 'subtitle' || name === 'text-author') page.close('p')
    else if (elements[name]) page.close(elements[name])
  }
  const parser = new Parser(
    {
      onopentag: (name, attributes) => open(name.slice(name.indexOf(':') + 1), attributes),
      onclosetag: (name) => close(name.slice(name.indexOf(':') + 1)),
      ontext: (part) => {
        if (path.at(-1) === 'book-title' && path.includes('title-info')) title += part
        else if (!path.includes('description')) page.text(part)
      },
    },
    { xmlMode: true },
  )
  parser.end(text)
  page.end()
  return { blocks: writer.finish(), title: title.trim(), page: bookPage(paper), losses: counter.losses }
}
