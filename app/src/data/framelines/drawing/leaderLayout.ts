import type { Leader } from './leader'

/** All lengths here count on a picture 1920 wide. */
export const designWidth = 1920

export interface Area {
  left: number
  top: number
  right: number
  bottom: number
}

const gap = 24
const arrowRoom = 56
const logoHeight = 88

export const lineHeight = (size: number) => size * 1.25
const largest = (texts: readonly { size: number }[]) => Math.max(0, ...texts.map(({ size }) => size))

/** The part of the first line that lies in the picture. */
function frameOf({ size, outlines: [line] }: Leader): Area {
  const unit = designWidth / size.width
  const height = size.height * unit
  if (!line) return { left: 0, top: 0, right: designWidth, bottom: height }
  const inside = (place: number, end: number) => Math.min(end, Math.max(0, place * unit))
  return {
    left: inside(line.x, designWidth),
    top: inside(line.y, height),
    right: inside(line.x + line.width, designWidth),
    bottom: inside(line.y + line.height, height),
  }
}

/** Lays facts out in as many columns as have room, the longest text setting the pace. */
function factsIn(width: number, { facts }: Leader) {
  const columns = Math.max(1, Math.min(3, facts.length, Math.floor(width / (largest(facts) * 15 || 1))))
  const rowHeight = largest(facts) * 1.4
  return { columns, rowHeight, height: Math.ceil(facts.length / columns) * rowHeight }
}

/** Beside the frame there is room for words, unless it is as narrow as a phone. */
function columnOf(frame: Area, isOutside: boolean): Pick<Area, 'left' | 'right'> {
  if (!isOutside) return { left: frame.left + 2 * gap, right: frame.right - 2 * gap }
  const isWide = frame.right - frame.left >= designWidth * 0.6
  return isWide
    ? { left: Math.max(frame.left, gap), right: Math.min(frame.right, designWidth - gap) }
    : { left: 2 * gap, right: designWidth - 2 * gap }
}

/** Words and arrows go beside the first line where there is room, otherwise into it; the stars take what is left. */
export function layOutLeader(leader: Leader, hasLogo: boolean) {
  const frame = frameOf(leader)
  const height = (leader.size.height / leader.size.width) * designWidth
  const free = { ...frame }

  const words = lineHeight(leader.title?.size ?? 0) + lineHeight(largest(leader.subtitle))
  const headHeight = Math.max(words, hasLogo ? logoHeight : 0)
  const isHeadOutside = headHeight > 0 && frame.top >= headHeight + gap
  // The line's own name stands in its corner.
  free.top += gap * 1.5
  const headTop = isHeadOutside ? (frame.top - headHeight) / 2 : free.top
  if (headHeight && !isHeadOutside) free.top += headHeight + gap / 2

  const below = height - frame.bottom
  const outside = factsIn(columnWidth(columnOf(frame, true)), leader)
  const areFactsOutside = outside.height > 0 && below >= outside.height + gap
  const arrowHeight = leader.arrows ? arrowRoom : 0
  const isArrowOutside = below - (areFactsOutside ? outside.height + gap / 2 : 0) >= arrowHeight
  const isArrowBeside = designWidth - frame.right >= 2 * arrowRoom

  const arrowWidth = leader.arrows && !isArrowBeside ? arrowRoom * 1.5 : 0
  const headColumn = columnOf(frame, isHeadOutside)
  if (!isHeadOutside) {
    headColumn.left += arrowWidth // on both sides, so that it stays in the middle
    headColumn.right -= arrowWidth
  }
  const factsColumn = columnOf(frame, areFactsOutside)
  if (!areFactsOutside) factsColumn.right -= arrowWidth
  const facts = areFactsOutside ? outside : factsIn(columnWidth(factsColumn), leader)
  const taken = isArrowOutside ? arrowHeight : 0
  const factsTop = areFactsOutside
    ? frame.bottom + taken + (below - taken - facts.height) / 2
    : frame.bottom - gap - (isArrowOutside ? 0 : arrowHeight) - facts.height
  free.bottom = areFactsOutside || !facts.height ? frame.bottom - gap : factsTop - gap / 2
  if (!isArrowOutside && (areFactsOutside || !facts.height)) free.bottom -= arrowHeight
  free.left += gap
  free.right -= gap + arrowWidth

  return {
    frame,
    free,
    head: { ...headColumn, top: headTop, bottom: headTop + headHeight },
    facts: { ...facts, ...factsColumn, top: factsTop },
    arrowY: isArrowOutside ? frame.bottom + arrowRoom / 2 : frame.bottom - arrowRoom / 2,
    arrowX: isArrowBeside ? frame.right + arrowRoom : frame.right - arrowRoom,
  }
}

const columnWidth = ({ left, right }: Pick<Area, 'left' | 'right'>) => Math.max(1, right - left)
