import type { Block, Paragraph, ParagraphStyle, PictureRun, TableCell, TextRun } from '../content'

export type Look = Omit<TextRun, 'text' | 'link' | 'pageOf'>

/** What a paragraph is, as far as the text around it says so. */
export interface ParagraphKind {
  style: ParagraphStyle
  align?: Paragraph['align']
  list?: Paragraph['list']
}

interface OpenTable {
  rows: TableCell[][]
  headRows: number
  /** The blocks to which the table will be added. */
  outer: Block[]
}

const isBlank = (run: TextRun | PictureRun) => 'text' in run && !/[^ \n]/.test(run.text)
/** Places where a word may break: the generator would print them. */
const invisible = /[\u00AD\u200B-\u200F\u2060\uFEFF]/g

/** Makes paragraphs of text that flows in, as web pages and books are written: ends of lines mean nothing in them. */
export class BookWriter {
  #blocks: Block[] = []
  #runs: (TextRun | PictureRun)[] = []
  #tables: OpenTable[] = []
  /** Names of targets that belong to the next paragraph. */
  #names: string[] = []
  #anchors = new Map<string, string>()
  #links: TextRun[] = []
  #startsPage = false
  /** The look of the last run: what follows with the same one belongs to it. */
  #look: Look | undefined
  #link: string | undefined

  text(text: string, { look, link, isPre }: { look: Look; link?: string; isPre?: boolean }): void {
    let shown = text.replace(invisible, '')
    if (!isPre) {
      shown = shown.replace(/[ \t\r\n\f]+/g, ' ')
      const before = this.#runs.at(-1)
      if (!before || ('text' in before && /[ \n]$/.test(before.text))) shown = shown.replace(/^ /, '')
    }
    if (!shown) return
    const last = this.#runs.at(-1)
    if (last && 'text' in last && look === this.#look && link === this.#link) {
      last.text += shown
      return
    }
    const run: TextRun = { ...look, text: shown, ...(link && { link }) }
    this.#look = look
    this.#link = link
    if (link?.startsWith('#')) this.#links.push(run)
    this.#runs.push(run)
  }

  breakLine(): void {
    this.#look = undefined
    this.#runs.push({ text: '\n' })
  }

  picture(picture: Uint8Array, size: { width?: number; height?: number } = {}): void {
    this.#look = undefined
    this.#runs.push({ picture, ...size })
  }

  /** Where links with this name lead: to the paragraph that is being written. */
  name(name: string): void {
    this.#names.push(name)
  }

  startPage(): void {
    this.#startsPage = true
  }

  /** Answers whether there was anything to end. */
  endParagraph({ style, align, list }: ParagraphKind): boolean {
    const runs = this.#runs
    this.#runs = []
    if (runs.every(isBlank)) return false
    while (runs.length && isBlank(runs.at(-1) as TextRun)) runs.pop()
    const last = runs.at(-1)
    // Listings are set without a gap below.
    if (last && 'text' in last)
      last.text = last.text.replace(/[ \n]+$/, '') + (style === 'code' ? '\n\u00A0' : '')
    const paragraph: Paragraph = { style, runs, ...(align && { align }), ...(list && { list: { ...list } }) }
    this.#push(paragraph)
    return true
  }

  #push(paragraph: Paragraph): void {
    // Nothing within a table can be a target, or begin a page.
    if (!this.#tables.length) {
      if (this.#startsPage) paragraph.startsPage = true
      this.#startsPage = false
      if (this.#names.length) {
        const anchor = `a${this.#anchors.size}`
        for (const name of this.#names) this.#anchors.set(name, anchor)
        paragraph.anchor = anchor
        this.#names = []
      }
    }
    this.#blocks.push(paragraph)
  }

  openTable(): void {
    if (!this.#tables.length && this.#startsPage) {
      // Links may lead to this page, and never to a table.
      if (this.#blocks.length) this.#push({ style: 'code', runs: [{ text: ' ' }] })
      this.#startsPage = false
    }
    this.#tables.push({ rows: [], headRows: 0, outer: this.#blocks })
  }

  openRow(isHead: boolean): void {
    const table = this.#tables.at(-1)
    if (!table) return
    if (isHead && table.headRows === table.rows.length) table.headRows++
    table.rows.push([])
  }

  openCell(cell: Omit<TableCell, 'blocks'>): void {
    const table = this.#tables.at(-1)
    if (!table) return
    if (!table.rows.length) table.rows.push([])
    this.#blocks = []
    table.rows.at(-1)?.push({ ...cell, blocks: this.#blocks })
  }

  /** What stands between cells belongs to the table's neighbours. */
  closeCell(): void {
    const table = this.#tables.at(-1)
    if (table) this.#blocks = table.outer
  }

  closeTable(): void {
    const table = this.#tables.pop()
    if (!table) return
    this.#blocks = table.outer
    const rows = table.rows.filter((row) => row.length)
    // Frames for a layout say nothing as tables.
    if (rows.every((row) => row.length === 1))
      this.#blocks.push(...rows.flatMap((row) => row[0]?.blocks ?? []))
    else if (rows.length) this.#blocks.push({ rows, headRows: table.headRows })
  }

  finish(): Block[] {
    while (this.#tables.length) this.closeTable()
    for (const run of this.#links) {
      const anchor = this.#anchors.get(run.link?.slice(1) ?? '')
      if (anchor) run.link = `#${anchor}`
      else delete run.link
    }
    return this.#blocks
  }
}
