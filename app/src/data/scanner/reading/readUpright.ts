import { sizeOfPrepared } from './sizeOfPrepared'

/** How sure the engine is of a clear page, in percent, is some 90; of one that lies on its side, 40. */
const sure = 60

/** A prepared picture, turned a quarter to the right. */
export function turnPrepared(file: Uint8Array): Uint8Array {
  const { width, height } = sizeOfPrepared(file)
  const pixels = file.subarray(file.length - width * height)
  const head = new TextEncoder().encode(`P5\n${height} ${width}\n255\n`)
  const turned = new Uint8Array(head.length + pixels.length)
  turned.set(head)
  for (let row = 0; row < height; row += 1) {
    for (let column = 0; column < width; column += 1)
      turned[head.length + column * height + height - 1 - row] = pixels[row * width + column] ?? 0
  }
  return turned
}

/**
 * Reads a prepared picture, and what makes no sense once more from its other sides: scans often lie, or stand on their head.
 * Answers also by how many quarters to the right the picture had to be turned.
 */
export async function readUpright<Found extends { confidence: number }>(
  file: Uint8Array,
  read: (file: Uint8Array) => Promise<Found>,
  signal?: AbortSignal,
): Promise<Found & { turns: number }> {
  const first = { ...(await read(file)), turns: 0 }
  if (first.confidence >= sure || !sizeOfPrepared(file).width) return first
  let turned = file
  for (const turns of [1, 2, 3]) {
    turned = turnPrepared(turned)
    const found = await read(turned).catch(() => null)
    signal?.throwIfAborted()
    // Too slow, for example: what was read at first is better than nothing.
    if (!found) return first
    if (found.confidence >= sure) return { ...found, turns }
  }
  return first
}
