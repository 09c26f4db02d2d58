import { Parser } from 'htmlparser2'
import type { ParagraphStyle } from '../content'
import { formatNumber } from '../formatNumber'
import type { LossCounter } from '../losses'
import type { BookWriter, Look, ParagraphKind } from './BookWriter'
import { StyleSheet } from './StyleSheet'

/** What stands around a page of a book. */
export interface PageSource {
  writer: BookWriter
  counter: LossCounter
  /** Finds a picture in the same file: nothing is fetched. */
  picture: (address: string) => Uint8Array | undefined
  /** The name by which the writer knows a place. */
  nameOf: (id: string) => string
  /** An address in the web, or "#" and the name of a place. */
  link: (address: string) => string | undefined
  styleSheet?: (address: string) => string | undefined
}

/** An element that is open, with what it means for all within it. */
interface Open {
  name: string
  look: Look
  kind: ParagraphKind
  link?: string
  isPre?: boolean
  isHidden?: boolean
  isHead?: boolean
  /** The next number of an ordered list, and how it is written. */
  counter?: { next: number; format: string }
  isBareList?: boolean
  depth: number
}

const looks: Readonly<Record<string, Look>> = {
  b: { bold: true },
  strong: { bold: true },
  th: { bold: true },
  dt: { bold: true },
  i: { italics: true },
  em: { italics: true },
  cite: { italics: true },
  dfn: { italics: true },
  var: { italics: true },
  u: { underline: true },
  ins: { underline: true },
  s: { strike: true },
  strike: { strike: true },
  del: { strike: true },
  sup: { script: 'sup' },
  sub: { script: 'sub' },
  mark: { mark: '#FFF3A3' },
}
const styles: Readonly<Record<string, ParagraphStyle>> = {
  h1: 'heading1',
  h2: 'heading2',
  h3: 'heading3',
  h4: 'heading4',
  h5: 'heading4',
  h6: 'heading4',
  title: 'title',
  pre: 'code',
  figcaption: 'note',
}
const silent = new Set([
  'head',
  'script',
  'style',
  'template',
  'iframe',
  'object',
  'select',
  'textarea',
  'rt',
  'rp',
])
/** Elements that stand as blocks; all others stand within a line, as browsers have it. */
const blocks = new Set(
  'address article aside blockquote body caption center dd details div dl dt fieldset figcaption figure footer form h1 h2 h3 h4 h5 h6 header hr html legend li main mbp:pagebreak menu nav ol p pre section summary table tbody td tfoot th thead title tr ul'.split(
    ' ',
  ),
)
const numberFormats: Readonly<Record<string, string>> = {
  a: 'lowerLetter',
  A: 'upperLetter',
  i: 'lowerRoman',
  I: 'upperRoman',
}
const bullets = ['•', '◦', '▪']
const alignments = ['center', 'right', 'justify'] as const

/** A size in points; other units say nothing without a screen. */
const sizeOf = (value = '') => (/^\d+(px)?$/.test(value) ? Number.parseInt(value, 10) * 0.75 : undefined)

/** Writes elements as web pages have them, whatever is wrong in their order. */
export function readPage({ writer, counter, ...source }: PageSource) {
  const sheet = new StyleSheet()
  const root: Open = { name: '', look: {}, kind: { style: 'normal' }, depth: 0 }
  const open: Open[] = [root]
  const top = () => open.at(-1) ?? root
  let css = ''

  /** A label stands at the first paragraph of its item; the others only stand below its text. */
  const endParagraph = () => {
    const { kind } = top()
    if (writer.endParagraph(kind) && kind.list) kind.list.label = ''
  }

  const openElement = (name: string, attributes: Readonly<Record<string, string>>) => {
    const outer = top()
    const rule = sheet.find(name, attributes)
    if (blocks.has(name)) endParagraph()
    const { id, name: ownName, align: ownAlign, href = attributes.filepos } = attributes
    const isHidden = outer.isHidden || silent.has(name) || rule.isHidden || 'hidden' in attributes
    const align =
      rule.align ??
      (name === 'center' ? 'center' : alignments.find((value) => value === ownAlign?.toLowerCase()))
    const next: Open = {
      ...outer,
      name,
      isHidden,
      look: { ...outer.look, ...looks[name], ...rule.look },
      counter: undefined,
      isBareList: rule.isBareList,
    }
    if (align || styles[name]) {
      next.kind = {
        ...outer.kind,
        ...(align && { align: align === 'left' ? undefined : align }),
        ...(styles[name] && { style: styles[name] }),
      }
    }
    open.push(next)
    if (isHidden) return
    if (id) writer.name(source.nameOf(id))
    if (rule.startsPage || name === 'mbp:pagebreak' || name === 'html') writer.startPage()

    switch (name) {
      case 'a':
        if (ownName && ownName !== id) writer.name(source.nameOf(ownName))
        if (href) next.link = source.link(href)
        break
      case 'br':
        writer.breakLine()
        break
      case 'hr':
        writer.text('* * *', { look: {} })
        writer.endParagraph({ style: 'normal', align: 'center' })
        break
      case 'pre':
        next.isPre = true
        break
      case 'q':
        writer.text('“', next)
        break
      case 'ul':
      case 'ol':
      case 'menu':
        next.depth++
        if (name === 'ol') {
          next.counter = {
            next: Number.parseInt(attributes.start ?? '', 10) || 1,
            format: numberFormats[attributes.type ?? ''] ?? 'decimal',
          }
        }
        break
      case 'li': {
        const level = Math.max(0, outer.depth - 1)
        const list = outer.counter
        const number = Number.parseInt(attributes.value ?? '', 10) || list?.next || 1
        if (list) list.next = number + 1
        const usual = list ? `${formatNumber(number, list.format)}.` : (bullets[level % 3] ?? '•')
        const label = outer.isBareList || rule.isBareList ? '' : usual
        next.kind = { ...next.kind, style: 'list', list: { level, label } }
        break
      }
      case 'blockquote':
      case 'dd':
        next.kind = { ...next.kind, list: { level: outer.depth, label: '' } }
        next.depth++
        break
      case 'table':
        writer.openTable()
        next.kind = { style: 'normal' }
        next.depth = 0
        break
      case 'thead':
        next.isHead = true
        break
      case 'tr':
        writer.openRow(Boolean(outer.isHead))
        break
      case 'td':
      case 'th':
        writer.openCell({
          columns: Number.parseInt(attributes.colspan ?? '', 10) || 1,
          rows: Number.parseInt(attributes.rowspan ?? '', 10) || 1,
        })
        break
      case 'img':
      case 'image': {
        const address = attributes.src ?? attributes['xlink:href'] ?? href ?? attributes.recindex
        const picture = address && source.picture(address)
        if (picture)
          writer.picture(picture, { width: sizeOf(attributes.width), height: sizeOf(attributes.height) })
        else counter.add('picture')
        break
      }
      case 'audio':
      case 'video':
        counter.add('media')
        break
    }
  }

  const closeElement = (name: string) => {
    const closed = top()
    if (closed.name !== name) return
    if (blocks.has(name)) endParagraph()
    open.pop()
    if (name === 'style') {
      sheet.add(css)
      css = ''
    }
    if (closed.isHidden) return
    if (name === 'q') writer.text('”', closed)
    if (name === 'td' || name === 'th') writer.closeCell()
    if (name === 'table') writer.closeTable()
  }

  return {
    open(name: string, attributes: Readonly<Record<string, string>>) {
      const address = name === 'link' && /stylesheet/i.test(attributes.rel ?? '') && attributes.href
      if (address) sheet.add(source.styleSheet?.(address) ?? '')
      openElement(name, attributes)
    },
    text(text: string) {
      const current = top()
      if (current.name === 'style') css += text
      else if (!current.isHidden) writer.text(text, current)
    },
    close: closeElement,
    end: endParagraph,
  }
}

/** Reads one page of a book, or a web page. */
export function readHtml(html: string, source: PageSource): void {
  const page = readPage(source)
  const parser = new Parser(
    { onopentag: page.open, ontext: page.text, onclosetag: page.close },
    { recognizeSelfClosing: true, recognizeCDATA: true },
  )
  parser.end(html)
  page.end()
}
