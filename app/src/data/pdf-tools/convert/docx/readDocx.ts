import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import { type Block, type Content, isTable, type Run } from '../content'
import { LossCounter } from '../losses'
import { attributeOf, type OpenPackage, openPackage } from '../openPackage'
import { Numbering, toRoman } from './numbering'
import { readBlocks } from './readBlocks'
import type { NoteList, Source } from './source'
import { readStyles } from './styles'

/** A text document: its head once, all that its pages say, its foot, and the notes. */
export function readDocx(bytes: Uint8Array): Content {
  const files = openPackage(bytes)
  const main = files.related('', 'officeDocument')
  const root = main && files.xml(main)
  const body = root && childOf(root, 'body')
  if (!main || !body) throw new Error('No document in the package')
  const partXml = (type: string) => {
    const part = files.related(main, type)
    return part ? files.xml(part) : null
  }
  const notes = new Notes()
  const source: Source = {
    files,
    part: main,
    styles: readStyles(partXml('styles')),
    numbering: new Numbering(partXml('numbering')),
    counter: new LossCounter(),
    targets: findTargets(body),
    notes,
    readBlocks,
  }
  const heads = readHeadsOrFeet('header', body, source)
  const text = readBlocks(body, source)
  const feet = readHeadsOrFeet('footer', body, source)
  return {
    blocks: [...heads, ...text, ...feet, ...notes.read(source)],
    title: readTitle(files),
    losses: source.counter.losses,
  }
}

function readTitle(files: OpenPackage): string | undefined {
  const part = files.related('', 'core-properties')
  const root = part ? files.xml(part) : null
  return (root && childOf(root, 'title')?.text.trim()) || undefined
}

/** The bookmarks that something points at. */
function findTargets(body: XmlElement): ReadonlySet<string> {
  const links = elementsNamed('hyperlink', body).map((link) => attributeOf(link, 'anchor') ?? '')
  const fields = elementsNamed('instrText', body).map(({ text }) => /PAGEREF\s+(\S+)/i.exec(text)?.[1] ?? '')
  return new Set([...links, ...fields].filter(Boolean))
}

/** Page numbers go with the piece that holds them: "Page 2 of 5" means nothing here. */
function withoutPageNumbers(runs: readonly Run[]): Run[] {
  const pieces: Run[][] = [[]]
  for (const run of runs) {
    if (!('text' in run)) pieces.at(-1)?.push(run)
    else
      for (const [index, text] of run.text.split(/(?=[\t\n])/).entries()) {
        if (index > 0 || /^[\t\n]/.test(text)) pieces.push([])
        pieces.at(-1)?.push({ ...run, text })
      }
  }
  return pieces.filter((piece) => !piece.some((run) => 'text' in run && run.text.includes('\uE000'))).flat()
}

const hasContent = (block: Block): boolean =>
  isTable(block)
    ? block.rows.some((row) => row.some((cell) => cell.blocks.some(hasContent)))
    : block.runs.some((run) => !('text' in run) || run.text.trim())

const cleaned = (block: Block): Block =>
  isTable(block)
    ? {
        ...block,
        rows: block.rows.map((row) => row.map((cell) => ({ ...cell, blocks: cell.blocks.map(cleaned) }))),
      }
    : { ...block, runs: withoutPageNumbers(block.runs) }

/** Often the sender stands only there. What several of them say alike counts once. */
function readHeadsOrFeet(kind: 'header' | 'footer', body: XmlElement, source: Source): Block[] {
  const relations = source.files.relations(source.part)
  const seen = new Set<string>()
  return elementsNamed('sectPr', body).flatMap((section) => {
    const references = section.children.filter(({ name }) => name === `${kind}Reference`)
    const hasFirst = Boolean(childOf(section, 'titlePg'))
    const order = ['first', 'default', 'even']
    const typeOf = (reference: XmlElement) => attributeOf(reference, 'type') ?? 'default'
    return references
      .filter((reference) => hasFirst || typeOf(reference) !== 'first')
      .sort((a, b) => order.indexOf(typeOf(a)) - order.indexOf(typeOf(b)))
      .flatMap((reference) => {
        const part = relations.get(attributeOf(reference, 'id') ?? '')?.target
        const root = part && source.files.xml(part)
        if (!root) return []
        const blocks = readBlocks(root, { ...source, part, isHeadOrFoot: true })
          .map(cleaned)
          .filter(hasContent)
        const key = JSON.stringify(blocks, (name, value) => (name === 'picture' ? value.length : value))
        if (seen.has(key)) return []
        seen.add(key)
        return blocks
      })
  })
}

/** Notes come at the end, in the order in which the text refers to them. */
class Notes implements NoteList {
  readonly #referred: { kind: 'footnote' | 'endnote'; id: string; number: string }[] = []

  refer(kind: 'footnote' | 'endnote', id: string): string {
    const count = this.#referred.filter((note) => note.kind === kind).length + 1
    const number = kind === 'footnote' ? String(count) : toRoman(count)
    this.#referred.push({ kind, id, number })
    return number
  }

  read(source: Source): Block[] {
    return (['footnote', 'endnote'] as const).flatMap((kind) => {
      const own = this.#referred.filter((note) => note.kind === kind)
      const part = own.length ? source.files.related(source.part, `${kind}s`) : undefined
      const root = part && source.files.xml(part)
      if (!root) return []
      const byId = new Map(root.children.map((note) => [attributeOf(note, 'id'), note]))
      return own.flatMap(({ id, number }) => {
        const note = byId.get(id)
        if (!note) return []
        const blocks = readBlocks(note, { ...source, part })
        return blocks.map((block, index) =>
          isTable(block)
            ? block
            : { ...block, style: 'note' as const, list: { level: 0, label: index ? '' : number } },
        )
      })
    })
  }
}
