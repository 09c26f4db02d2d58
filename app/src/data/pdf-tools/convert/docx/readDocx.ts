/*
 * Puts together the content of a text document: heads, body, feet, then notes. `readDocx` finds
 * the main part and builds one `source`, whose list counts, loss counter and notes are shared by
 * everything read after it. Heads, feet and notes are read with a copy that differs in `part`,
 * because relation ids hold only within their own part. The notes must come last, since they are
 * picked by the references gathered while the rest was read.
 */
import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import { type Block, type Content, isTable } from '../content'
import { formatNumber } from '../formatNumber'
import { HeadsOrFeet } from '../headsAndFeet'
import { LossCounter } from '../losses'
import { attributeOf, type OpenPackage, openPackage } from '../openPackage'
import { Numbering } from './numbering'
import { readBlocks } from './readBlocks'
import type { NoteList, Source } from './source'
import { propertyOf, readStyles } from './styles'

/** A text document: its head once, all that its pages say, its foot, and the notes. */
export function readDocx(bytes: Uint8Array): Content {
  const files = openPackage(bytes)
  const main = files.related('', 'officeDocument')
  const root = main && files.xml(main)
  if (!main || !root || !childOf(root, 'body')) throw new Error('No document in the package')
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
    targets: findTargets(root),
    notes,
    endsOfPages: findEndsOfPages(root),
    readBlocks,
  }
  // List counts run on from one reading to the next, so the order of these three calls can change
  // the labels.
  const heads = readHeadsOrFeet('header', root, source)
  const text = readBlocks(root, source)
  const feet = readHeadsOrFeet('footer', root, source)
  return {
    blocks: [...heads, ...text, ...feet, ...notes.read(source)],
    title: readTitle(files),
    losses: source.counter.losses,
  }
}

function readTitle(files: OpenPackage): string | undefined {
  const part = files.related('', 'core-properties')
  const root = part ? files.xml(part) : null
  // A title that is missing or blank becomes undefined.
  return (root && childOf(root, 'title')?.text.trim()) || undefined
}

/** The bookmarks that something points at. */
function findTargets(root: XmlElement): ReadonlySet<string> {
  const links = elementsNamed('hyperlink', root).map((link) => attributeOf(link, 'anchor') ?? '')
  // "PAGEREF _Toc1 \h" yields "_Toc1". Other fields yield an empty string, which is filtered out
  // below.
  const fields = elementsNamed('instrText', root).map(({ text }) => /PAGEREF\s+(\S+)/i.exec(text)?.[1] ?? '')
  return new Set([...links, ...fields].filter(Boolean))
}

/** How a section begins is said by its own properties, which stand at its end. */
function findEndsOfPages(root: XmlElement): ReadonlySet<XmlElement> {
  const sections = elementsNamed('sectPr', root)
  const staysOnPage = (section: XmlElement | undefined) =>
    !section || /^(continuous|nextColumn)$/.test(propertyOf([section], 'type') ?? '')
  // Whether a section ends its page depends on the type of the next one. With nextPage, nextPage,
  // continuous, only the first is in the set: the second is followed by one that stays on its
  // page, and the last by none. A missing type counts as a new page.
  return new Set(sections.filter((_, index) => !staysOnPage(sections[index + 1])))
}

/** Often the sender stands only there. What several of them say alike counts once. */
function readHeadsOrFeet(kind: 'header' | 'footer', root: XmlElement, source: Source): Block[] {
  const relations = source.files.relations(source.part)
  const found = new HeadsOrFeet()
  const order = ['first', 'default', 'even']
  const typeOf = (reference: XmlElement) => attributeOf(reference, 'type') ?? 'default'
  for (const section of elementsNamed('sectPr', root)) {
    const hasFirst = Boolean(childOf(section, 'titlePg'))
    // A head for the first page counts only where the section switches it on with `titlePg`.
    // `filter` makes a new array, so sorting leaves the parsed tree as it was.
    const references = section.children
      .filter((child) => child.name === `${kind}Reference` && (hasFirst || typeOf(child) !== 'first'))
      .sort((a, b) => order.indexOf(typeOf(a)) - order.indexOf(typeOf(b)))
    for (const reference of references) {
      const part = relations.get(attributeOf(reference, 'id') ?? '')?.target
      const own = part && source.files.xml(part)
      if (own) found.add(readBlocks(own, { ...source, part, isHeadOrFoot: true }))
    }
  }
  return found.blocks
}

/** Notes come at the end, in the order in which the text refers to them. */
class Notes implements NoteList {
  readonly #referred: { kind: 'footnote' | 'endnote'; id: string; number: string }[] = []

  refer(kind: 'footnote' | 'endnote', id: string): string {
    // Each kind counts for itself: the third footnote is "3", the second endnote "ii". The id from
    // the file serves only to find the note.
    const count = this.#referred.filter((note) => note.kind === kind).length + 1
    const number = kind === 'footnote' ? String(count) : formatNumber(count, 'lowerRoman')
    this.#referred.push({ kind, id, number })
    return number
  }

  read(source: Source): Block[] {
    return (['footnote', 'endnote'] as const).flatMap((kind) => {
      const own = this.#referred.filter((note) => note.kind === kind)
      // The part is looked up only if something refers to a note of this kind, so notes without a
      // reference don't appear.
      const part = own.length ? source.files.related(source.part, `${kind}s`) : undefined
      const root = part && source.files.xml(part)
      if (!root) return []
      const byId = new Map(root.children.map((note) => [attributeOf(note, 'id'), note]))
      return own.flatMap(({ id, number }) => {
        const note = byId.get(id)
        if (!note) return []
        const blocks = readBlocks(note, { ...source, part })
        // Only the first block of a note carries its number. Later paragraphs get an empty label,
        // and tables stay as they are.
        return blocks.map((block, index) =>
          isTable(block)
            ? block
            : { ...block, style: 'note' as const, list: { level: 0, label: index ? '' : number } },
        )
      })
    })
  }
}
