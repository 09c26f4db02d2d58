import { type Block, type PageLayout, type TextBlock, textOf } from './blocks'

/** Marks that stand for the numbers that count with the pages. */
export const pageMark = '\u0001'
export const pageCountMark = '\u0002'

export interface Edges {
  head: TextBlock[]
  foot: TextBlock[]
  /** The number on the first page. */
  firstNumber: number
}

/** Where the head ends and the foot begins, in shares of the page's height. */
const headEnd = 0.09
const footStart = 0.88
/** On a single page, a foot stands at least so far below all else. */
const loneGap = 50

interface Found {
  page: number
  block: TextBlock
}

const isText = (block: Block): block is TextBlock => block.kind === 'text'
const numbersOf = (block: TextBlock) => textOf(block).match(/\d+/g) ?? []

/** Which number of a head or foot counts with the pages; -1 for none, null where more than that differs. */
function findPageNumber(same: readonly Found[]): number | null {
  const all = same.map(({ page, block }) => ({ page, numbers: numbersOf(block) }))
  const [first] = all
  const differing =
    first?.numbers.flatMap((own, at) => (all.some(({ numbers }) => numbers[at] !== own) ? [at] : [])) ?? []
  const [at] = differing
  if (at === undefined) return -1
  const offset = Number(first?.numbers[at]) - (first?.page ?? 0)
  const counts = all.every(({ page, numbers }) => Number(numbers[at]) - page === offset)
  return differing.length === 1 && counts ? at : null
}

/** "Page 3 of 12" counts on by itself. */
function markNumbers(block: TextBlock, at: number, pageCount: number): TextBlock {
  let index = -1
  const mark = (number: string) => {
    index++
    if (index === at) return pageMark
    return index === at + 1 && number === String(pageCount) ? pageCountMark : number
  }
  return { ...block, parts: block.parts.map((part) => ({ ...part, text: part.text.replace(/\d+/g, mark) })) }
}

/** Finds the page's number on a single page, where only the words beside it tell. */
const findLoneNumber = (block: TextBlock): number => {
  const before = /^(.*?)(?:(?:page|seite)\s*1\b|\b1\s*(?:\/|of|von)\s*1\b)/i.exec(textOf(block))?.[1]
  return before === undefined ? -1 : (before.match(/\d+/g)?.length ?? 0)
}

/** Takes out what is printed on all pages; it is set once, at the edge of the page. */
export function takeHeadsAndFeet(pages: readonly PageLayout[]): Edges {
  const edges: Edges = { head: [], foot: [], firstNumber: 1 }
  const places = new Map<string, Found[]>()
  for (const [page, { blocks, height }] of pages.entries()) {
    for (const block of blocks) {
      const side = block.bottom < height * headEnd ? 'head' : block.top > height * footStart ? 'foot' : null
      if (!side || !isText(block)) continue
      const key = `${side} ${Math.round(block.top / 4)} ${textOf(block).replace(/\d+/g, '#')}`
      places.set(key, [...(places.get(key) ?? []), { page, block }])
    }
  }
  for (const [key, same] of places) {
    const [first] = same
    if (!first) continue
    const isFoot = key.startsWith('foot')
    const others = pages[0]?.blocks.filter((block) => block !== first.block) ?? []
    const isLone =
      pages.length === 1 && isFoot && others.every(({ bottom }) => bottom < first.block.top - loneGap)
    const isRepeated = same.length > 1 && same.length >= pages.length * 0.5
    const number = isLone ? findLoneNumber(first.block) : findPageNumber(same)
    if ((!isRepeated && !isLone) || number === null) continue
    if (number >= 0) edges.firstNumber = Number(numbersOf(first.block)[number]) - first.page
    edges[isFoot ? 'foot' : 'head'].push(
      number < 0 ? first.block : markNumbers(first.block, number, pages.length),
    )
    for (const { page, block } of same) {
      const { blocks } = pages[page] as PageLayout
      blocks.splice(blocks.indexOf(block), 1)
    }
  }
  return edges
}
