import { sizeOfPrepared } from './sizeOfPrepared'

/** The fewest lines for which a part is worth an engine of its own. */
const leastLines = 12
/** The least gap in rows of pixels. What is narrower lies within a line, as below the dots of an "i". */
const leastGap = 5
/** Neighbours that differ by more belong to a letter. */
const edge = 48
/** The part of an empty row that may be specks and folds. */
const mostSpecks = 0.004

/**
 * Cuts a prepared picture across, between lines of print, so that several engines can read it at once. It stays whole
 * where it has few lines, or where no gap goes right across.
 */
export function splitPage(file: Uint8Array, most: number): Uint8Array[] {
  const { width, height } = sizeOfPrepared(file)
  if (!width || most < 2) return [file]
  const pixels = file.subarray(file.length - width * height)
  const gaps = findGaps(pixels, width, height)
  const count = Math.min(most, Math.floor(gaps.length / leastLines))
  if (count < 2) return [file]
  const cuts = Array.from({ length: count - 1 }, (_, index) => {
    const near = (part: number) => Math.round(((index + part) * gaps.length) / count)
    const [widest] = gaps.slice(near(0.8), near(1.2) + 1).sort((one, other) => other.size - one.size)
    return widest?.middle ?? 0
  })
  return [0, ...cuts].map((from, index) => {
    const rows = pixels.subarray(from * width, (cuts[index] ?? height) * width)
    const head = new TextEncoder().encode(`P5\n${width} ${rows.length / width}\n255\n`)
    const part = new Uint8Array(head.length + rows.length)
    part.set(head)
    part.set(rows, head.length)
    return part
  })
}

/** Where nothing is printed all across the page, from the top down. */
function findGaps(pixels: Uint8Array, width: number, height: number) {
  const gaps: { middle: number; size: number }[] = []
  let start = 0
  for (let row = 0; row <= height; row += 1) {
    if (row < height && isEmpty(pixels.subarray(row * width, (row + 1) * width))) continue
    if (row - start >= leastGap) gaps.push({ middle: Math.round((start + row) / 2), size: row - start })
    start = row + 1
  }
  return gaps
}

function isEmpty(row: Uint8Array): boolean {
  let edges = 0
  for (let place = 2; place < row.length; place += 1) {
    if (Math.abs((row[place] ?? 0) - (row[place - 2] ?? 0)) > edge) edges += 1
  }
  return edges <= row.length * mostSpecks
}
