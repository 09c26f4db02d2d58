/*
 * Turns the laid-out blocks of a PDF into a Word file. writeDocument first sorts the lists with
 * listKinds, then cuts the blocks into runs that share one page size and hands each run to
 * setSection. That asks findMargins for the room around the text and sets each block as paragraphs
 * or tables, in reading order. The list lookup made at the start serves both the numbering of the
 * whole document and the single paragraphs, so both must come from the same blocks.
 */
import {
  Document,
  Footer,
  Header,
  type ISectionOptions,
  LevelFormat,
  Packer,
  Paragraph,
  type Table,
} from 'docx'
import type { PageLayout } from '../layout/blocks'
import type { Edges } from '../layout/headsAndFeet'
import type { FlowBlock } from '../layout/joinPages'
import { listKinds } from './listKinds'
import { least, most, setPicture, setTable, setText, twips } from './setBlocks'

interface DocumentParts extends Edges {
  pages: readonly PageLayout[]
  blocks: readonly FlowBlock[]
}

/** Each page size has margins of its own. */
function findMargins({ width, height }: PageLayout, pages: readonly PageLayout[], { head, foot }: Edges) {
  const limit = (margin: number) => Math.min(90, Math.max(18, margin))
  // Blocks of all pages of this size count, also of those in other sections, so equal pages get
  // equal margins. Where these pages hold no blocks, the sides follow the head and foot.
  const own = pages
    .filter((page) => page.width === width && page.height === height)
    .flatMap(({ blocks }) => blocks)
  const sides = own.length ? own : [...head, ...foot]
  // With the lowest block ending at 742 on a page 842 high, the bottom margin is 100 * 0.85 = 85.
  // A head that begins at 20 gives a header distance of 20; without one it is 36.
  return {
    left: limit(least(sides.map((block) => block.left))),
    right: limit(width - most(sides.map((block) => block.right))),
    top: limit(least(own.map((block) => block.top))),
    // Letters of another font may need more room.
    bottom: limit((height - most(own.map((block) => block.bottom))) * 0.85),
    header: Math.max(12, least(head.map((block) => block.top).concat(36))),
    footer: Math.max(12, height - most(foot.map((block) => block.bottom).concat(height - 36))),
  }
}

type Lists = ReturnType<typeof listKinds>

function setSection(
  blocks: readonly FlowBlock[],
  pages: readonly PageLayout[],
  edges: Edges,
  lists: Lists,
): ISectionOptions {
  const { head, foot, firstNumber } = edges
  // Without blocks the first page gives the size, and without pages a blank one of 595 by 842.
  const page = pages[blocks[0]?.page ?? 0] ?? { width: 595, height: 842, blocks: [] }
  const { width, height } = page
  const margins = findMargins(page, pages, edges)
  const { left, right } = margins
  const children = blocks.flatMap((block, index): (Paragraph | Table)[] => {
    const { space } = block
    const next = blocks[index + 1]
    // A section begins on a new page by itself.
    const startsPage = block.startsPage && index > 0
    const isHead = next?.kind === 'table'
    // The list is looked up by the block object itself, so a copy of the block would lose its
    // bullet or number.
    if (block.kind === 'text')
      return [setText(block, { space, startsPage, isHead, list: lists.of.get(block) })]
    if (block.kind === 'picture') return setPicture({ ...block, startsPage }, width - left - right, left)
    // Tables that touch would melt into one, and the last one needs a paragraph behind it.
    const gap = new Paragraph({
      keepNext: true,
      spacing: { before: 0, after: 0, line: twips(Math.min(space, 40)) || 20, lineRule: 'exact' },
      pageBreakBefore: startsPage,
    })
    // A table 12 below another is parted from it by its own gap; at 0 it has none, so the table
    // before adds an empty paragraph.
    return [
      ...(space > 1 || startsPage || index === 0 ? [gap] : []),
      setTable(block, left),
      ...(!next || (next.kind === 'table' && next.space <= 1) ? [new Paragraph({})] : []),
    ]
  })
  const isWide = width > height
  // Only a section that doesn't begin on a later page sets a first number; the others count on.
  return {
    properties: {
      page: {
        pageNumbers: firstNumber === 1 || blocks[0]?.page ? undefined : { start: firstNumber },
        // A wide page is given as the upright one that is turned.
        size: {
          width: twips(isWide ? height : width),
          height: twips(isWide ? width : height),
          orientation: isWide ? 'landscape' : 'portrait',
        },
        margin: Object.fromEntries(Object.entries(margins).map(([side, margin]) => [side, twips(margin)])),
      },
    },
    ...(head.length && {
      headers: { default: new Header({ children: head.map((block) => setText(block)) }) },
    }),
    ...(foot.length && {
      footers: { default: new Footer({ children: foot.map((block) => setText(block)) }) },
    }),
    children,
  }
}

/** What stands on the pages, in sections of one page size each. */
export function writeDocument({ pages, blocks, ...edges }: DocumentParts): Promise<Blob> {
  const lists = listKinds(blocks)
  const sections: FlowBlock[][] = []
  for (const block of blocks) {
    // The first block speaks for its whole section, since all in it share one size. Before the
    // first section the index is -1, which finds no page and so opens one.
    const before = pages[sections.at(-1)?.[0]?.page ?? -1]
    const own = pages[block.page]
    if (before && before.width === own?.width && before.height === own.height) sections.at(-1)?.push(block)
    else sections.push([block])
  }
  // Without blocks one empty section remains, which still carries head and foot.
  const document = new Document({
    numbering: {
      config: lists.kinds.map(({ reference, start, isPoint }) => ({
        reference,
        levels: [
          {
            level: 0,
            start,
            format: isPoint ? LevelFormat.BULLET : LevelFormat.DECIMAL,
            text: isPoint ? '•' : '%1.',
          },
        ],
      })),
    },
    sections: (sections.length ? sections : [[]]).map((own) => setSection(own, pages, edges, lists)),
  })
  return Packer.toBlob(document)
}
