import type { Block, PageLayout, TextBlock } from './blocks'
import { findGrids } from './findGrids'
import { findTables } from './findTables'
import {
  type Box,
  groupTouching,
  holds,
  type PageFacts,
  type PagePicture,
  type Rule,
  surround,
} from './letters'
import { makeParagraphs } from './makeParagraphs'
import { makeRows, type Row } from './makeRows'

/** The fewest lines on both sides, most of them as wide as their side, that are text in columns, and no table. */
const fewestLines = 5
const fullness = 0.7
/** The share of the paper's width below which lines are short. */
const shortness = 0.4

interface Gutter {
  x: number
  from: number
  to: number
}

const isProse = (rows: readonly Box[]): boolean => {
  const { left, right } = surround(rows)
  const full = rows.filter((row) => row.right - row.left > (right - left) * fullness)
  return rows.length >= fewestLines && full.length > rows.length * 0.6
}

/** Where the text stands in two columns, the longest such stretch. */
function findGutter(rows: readonly Row[]): Gutter | null {
  const { left, right } = surround(rows)
  let best: Gutter | null = null
  for (let x = left + (right - left) * 0.2; x < left + (right - left) * 0.8; x += 4) {
    let from = 0
    for (let to = 0; to <= rows.length; to++) {
      const row = rows[to]
      if (row?.pieces.every((piece) => piece.right < x || piece.left > x)) continue
      if (to - from > fewestLines && to - from > (best ? best.to - best.from : 0)) {
        const pieces = rows.slice(from, to).flatMap((own) => own.pieces)
        if (
          isProse(pieces.filter((piece) => piece.right < x)) &&
          isProse(pieces.filter((piece) => piece.left > x))
        )
          best = { x, from, to }
      }
      from = to + 1
    }
  }
  return best
}

const only = (rows: readonly Row[], isIn: (piece: Box) => boolean): Row[] =>
  rows.flatMap((row) => {
    const pieces = row.pieces.filter(isIn)
    return pieces.length ? [{ ...row, ...surround(pieces), pieces }] : []
  })

/** Lines to blocks, in the order in which people read them. */
function readRows(rows: readonly Row[], rules: readonly Rule[], pageWidth: number): Block[] {
  if (!rows.length) return []
  const gutter = findGutter(rows)
  if (gutter) {
    const { x, from, to } = gutter
    const within = rows.slice(from, to)
    return [
      ...readRows(rows.slice(0, from), rules, pageWidth),
      ...readRows(
        only(within, (piece) => piece.right < x),
        rules,
        pageWidth,
      ),
      ...readRows(
        only(within, (piece) => piece.left > x),
        rules,
        pageWidth,
      ),
      ...readRows(rows.slice(to), rules, pageWidth),
    ]
  }
  const column = surround(rows)
  // A few short lines end where somebody ended them: the paper had room for more.
  const isShort = column.right - column.left < pageWidth * shortness && !isProse(rows)
  const blocks: Block[] = []
  let texts: Row[] = []
  const close = () => {
    blocks.push(...makeParagraphs(texts, column, isShort ? pageWidth : column.right))
    texts = []
  }
  for (const found of findTables(rows, rules)) {
    if ('pieces' in found) texts.push(found)
    else {
      close()
      blocks.push(found)
    }
  }
  close()
  return blocks
}

/** Tables and pictures come in where they stand between the lines. */
function insert(blocks: Block[], added: readonly Block[]): Block[] {
  const ordered = [...blocks]
  for (const block of [...added].sort((a, b) => a.top - b.top)) {
    const place = ordered.findIndex(({ top, bottom }) => (top + bottom) / 2 > block.top)
    ordered.splice(place < 0 ? ordered.length : place, 0, block)
  }
  return ordered
}

/** The smallest drawing in points: smaller ones are ornaments. */
const smallestDrawing = 14
/** More than these are one drawing, and would take long to tell apart. */
const mostShapes = 2000

/** Logos and sketches that are drawn of shapes. Where text stands among them, they are frames around it. */
function findDrawings({ drawings, letters, width, height }: PageFacts): PagePicture[] {
  const groups = drawings.length > mostShapes ? [drawings] : groupTouching(drawings, 4)
  return groups.flatMap((group) => {
    const box = surround(group)
    const across = box.right - box.left
    const down = box.bottom - box.top
    const isSeen =
      across >= smallestDrawing && down >= smallestDrawing && across * down < width * height * 0.8
    return isSeen && !letters.some((letter) => holds(box, letter)) ? [{ ...box, object: null }] : []
  })
}

/** What stands on a page, as paragraphs, tables and pictures. */
export function layOut(facts: PageFacts): PageLayout {
  const { letters, turned, rules, width, height } = facts
  const { tables, rest } = findGrids(rules, letters)
  // Text on both sides of a table in cells isn't one paragraph.
  const rows = makeRows(rest, rules)
  const blocks: Block[] = []
  let start = 0
  for (const { top } of [...tables].sort((a, b) => a.top - b.top)) {
    const end = rows.findIndex((row, index) => index >= start && row.base > top)
    if (end < 0) break
    blocks.push(...readRows(rows.slice(start, end), rules, width))
    start = end
  }
  blocks.push(...readRows(rows.slice(start), rules, width))
  // The picture of a page lies behind the text that was recognized in it.
  const seen = [...facts.pictures, ...findDrawings(facts)].filter((picture) => {
    const area = (picture.right - picture.left) * (picture.bottom - picture.top)
    return !letters.length || area < width * height * 0.85
  })
  const sideways = turned.flatMap((own): TextBlock[] => {
    const lines = makeRows(own)
    return lines.length ? makeParagraphs(lines, surround(lines)) : []
  })
  return {
    width,
    height,
    blocks: [
      ...insert(blocks, [...tables, ...seen.map((picture) => ({ ...picture, kind: 'picture' as const }))]),
      ...sideways.map((block) => ({ ...block, align: 'left' as const, indent: 0 })),
    ],
  }
}
