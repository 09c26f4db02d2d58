/*
 * Turns the children of a body, cell, box or note into paragraphs and tables, in their order. Page
 * breaks don't become blocks: `readInOrder` carries a flag from what ended a page to the next
 * block, which then gets `startsPage`. A paragraph is read for its runs, then takes its list
 * label, and is split at the breaks inside it. Cells go back through `source.readBlocks`, so
 * tables may nest. Reading moves the list counts in `source`, so a paragraph must be read only
 * once and in document order.
 */
import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import type { Block, Paragraph, Run, TableCell } from '../content'
import { attributeOf } from '../openPackage'
import { chooseBranch } from './readDrawing'
import { type Piece, RunReader } from './readRuns'
import { readFill } from './runLook'
import type { Source } from './source'
import { chainOf, isSet, kindOf, propertyOf } from './styles'

const aligns: Readonly<Record<string, Paragraph['align']>> = {
  center: 'center',
  right: 'right',
  end: 'right',
  both: 'justify',
  distribute: 'justify',
}
/**
 * Skipped with all they contain: text that was deleted or moved away, and properties, which are
 * looked up where they are needed.
 */
const left = new Set(['del', 'moveFrom', 'sectPr', 'tblPr', 'tblGrid', 'trPr', 'tcPr', 'sdtPr', 'sdtEndPr'])

/** Paragraphs and tables, also those that stand in content controls, insertions and the like. */
export const readBlocks = (parent: XmlElement, source: Source): Block[] =>
  readInOrder(parent, source, { isOver: false })

/** `page` tells whether the page ended with what was read last: the next paragraph or table begins one, wherever it stands. */
function readInOrder(parent: XmlElement, source: Source, page: { isOver: boolean }): Block[] {
  return parent.children.flatMap((child): Block[] => {
    if (left.has(child.name)) return []
    if (child.name === 'p') {
      const { blocks, endsPage } = readParagraph(child, source, page.isOver)
      page.isOver = endsPage
      return blocks
    }
    if (child.name === 'tbl') {
      const [table] = readTable(child, source)
      // A table without rows returns before the flag is touched, so a pending page start goes to
      // the block after it.
      if (!table) return []
      const startsPage = page.isOver
      page.isOver = false
      return [{ ...table, ...(startsPage && { startsPage }) }]
    }
    if (child.name === 'altChunk') {
      source.counter.add('document')
      return []
    }
    // The same `page` object goes down and comes back, so a break at the end of a content control
    // still reaches the paragraph behind that control.
    return readInOrder(child.name === 'AlternateContent' ? chooseBranch(child) : child, source, page)
  })
}

const isBreak = (piece: Piece | undefined) => piece === 'page'

function readParagraph(element: XmlElement, source: Source, startsPage: boolean) {
  const { styles, numbering, targets } = source
  const own = childOf(element, 'pPr')
  const styleId = propertyOf([own], 'pStyle') ?? styles.defaultParagraph
  const chain = chainOf(styles, styleId)
  // The paragraph's own properties stand before those of its styles, so the search for a fill
  // below finds the own one first.
  const places = [own, ...chain.map(({ paragraph }) => paragraph)]

  const reader = new RunReader(
    source,
    chain.map(({ run }) => run),
  )
  reader.read(element)
  const { pieces } = reader
  const ownRun = own && childOf(own, 'rPr')
  // A paragraph that was deleted, or is hidden as a whole, leaves no empty line and takes no number.
  const isGone =
    ownRun && (childOf(ownRun, 'del') ?? childOf(ownRun, 'moveFrom') ?? childOf(ownRun, 'vanish'))
  // Leaves before `next` is called, so the count doesn't move, and hands a pending page start on
  // to the next block.
  if (!pieces.length && isGone) return { blocks: [], endsPage: startsPage }

  const numbers = places.map((place) => place && childOf(place, 'numPr'))
  const listId = propertyOf(numbers, 'numId')
  // The paragraph's level wins, then the one its list ties to the style, then 0. A list id of 0
  // stands for no list and takes no label.
  const depth = Number(
    propertyOf(numbers, 'ilvl') ?? (listId && numbering.levelOfStyle(listId, styleId)) ?? 0,
  )
  // Headings often belong to a list that shows nothing.
  const label = (listId && listId !== '0' && numbering.next(listId, depth)) || null
  const align = aligns[propertyOf(places, 'jc') ?? '']
  const fill = places.map(readFill).find(Boolean)
  const anchor = elementsNamed('bookmarkStart', element)
    .map((mark) => attributeOf(mark, 'name') ?? '')
    .find((name) => targets.has(name))
  const kind = kindOf(chain)

  // Cuts the pieces at each break: text, break, text gives two parts, and the second begins a
  // page.
  const parts: Piece[][] = [[]]
  for (const piece of pieces) {
    if (isBreak(piece)) parts.push([])
    else {
      // The piece is spread last, so a mark of its own wins over the paragraph's fill.
      parts
        .at(-1)
        ?.push(fill && typeof piece === 'object' && 'text' in piece ? { mark: fill, ...piece } : piece)
    }
  }
  // Nothing behind the last break means that the page ends here. The empty part is dropped, and
  // the next block starts the page instead. A paragraph without pieces has one part and no break,
  // so it stays as an empty line.
  const endsPage = parts.length > 1 && !parts.at(-1)?.length
  if (endsPage) parts.pop()
  const blocks = parts.flatMap((part, index): Paragraph[] => {
    // A paragraph that is only a break goes: the next one begins the page. Behind another break it is an empty page.
    if (endsPage && parts.length === 1 && !part.length && !startsPage) return []
    return [
      {
        style: label !== null && kind === 'normal' ? 'list' : kind,
        runs: part as Run[],
        ...(align && { align }),
        ...(index === 0 && anchor && { anchor }),
        ...(index === 0 && label !== null && { list: { level: depth, label } }),
        ...((index > 0 || startsPage || isSet(places, 'pageBreakBefore')) && { startsPage: true }),
      },
    ]
  })
  const section = own && childOf(own, 'sectPr')
  const endsSection = section !== undefined && source.endsOfPages.has(section)
  return { blocks, endsPage: endsPage || endsSection || (startsPage && !blocks.length) }
}

/** Rows and cells may stand in content controls and insertions too. */
function partsNamed(name: string, parent: XmlElement): XmlElement[] {
  // Doesn't go into an inner table, whose rows would otherwise count as rows of the outer one.
  return parent.children.flatMap((child) => {
    if (child.name === name) return [child]
    return left.has(child.name) || child.name === 'tbl' ? [] : partsNamed(name, child)
  })
}

/**
 * Missing, negative and unreadable numbers become 0, and 200 is the most, so a wild value in the
 * file can't blow up the grid.
 */
const countOf = (properties: XmlElement | undefined, name: string) =>
  Math.max(0, Math.min(200, Number(propertyOf([properties], name) ?? 0) || 0))

function readTable(element: XmlElement, source: Source): Block[] {
  const grid = childOf(element, 'tblGrid')
  const widths = (grid?.children ?? [])
    .filter(({ name }) => name === 'gridCol')
    .map((column) => Number(attributeOf(column, 'w') ?? 0))
  /** The cells that still grow downwards, by their columns. */
  const open = new Map<number, TableCell & { rows: number }>()
  let headRows = 0
  const rows = partsNamed('tr', element).flatMap((row, index): TableCell[][] => {
    const rowFacts = childOf(row, 'trPr')
    if (rowFacts && childOf(rowFacts, 'del')) return []
    // Counts only an unbroken run from the top: marked rows 0 and 1 give 2, and a marked row 3
    // behind an unmarked row 2 adds nothing.
    if (isSet([rowFacts], 'tblHeader') && headRows === index) headRows++
    const cells: TableCell[] = []
    const before = countOf(rowFacts, 'gridBefore')
    // An empty cell fills the skipped grid columns, so that the others keep their places.
    if (before) cells.push({ blocks: [], columns: before })
    let column = before
    for (const cell of partsNamed('tc', row)) {
      const facts = childOf(cell, 'tcPr')
      const columns = Math.max(1, countOf(facts, 'gridSpan'))
      const merge = propertyOf([facts], 'vMerge')
      const above = open.get(column)
      // A cell that continues a merge adds a row to the cell above and yields none itself: one
      // that restarts and two that continue give a single cell with `rows` 3. Both are matched by
      // their first grid column, so `column` must move on for continued cells too.
      if (merge !== undefined && merge !== 'restart' && above) above.rows++
      else {
        const fill = readFill(facts)
        const read = { blocks: source.readBlocks(cell, source), columns, rows: 1, ...(fill && { fill }) }
        cells.push(read)
        if (merge === undefined) open.delete(column)
        else open.set(column, read)
      }
      column += columns
    }
    return [cells]
  })
  if (!rows.length) return []
  return [{ rows, headRows, ...(widths.some((width) => width > 0) && { widths }) }]
}
