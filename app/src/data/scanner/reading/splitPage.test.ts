import { expect, it } from 'vitest'
import { sizeOfPrepared } from './sizeOfPrepared'
import { splitPage } from './splitPage'

const width = 100
const pitch = 20

/** A page with so many lines, each in a shade of its own. */
function print(lines: number): Uint8Array {
  const pixels = Buffer.alloc(width * lines * pitch, 255)
  for (let line = 0; line < lines; line += 1) {
    for (let row = line * pitch; row < line * pitch + pitch / 2; row += 1) {
      for (let x = 0; x < width; x += 4) pixels.fill(line, row * width + x, row * width + x + 2)
    }
  }
  return Buffer.concat([Buffer.from(`P5\n${width} ${lines * pitch}\n255\n`), pixels])
}

const linesOf = (part: Uint8Array, lines: number) => {
  const { width, height } = sizeOfPrepared(part)
  return [...new Set(part.subarray(part.length - width * height))].filter((shade) => shade < lines)
}

it.each([
  [20, 1],
  [30, 2],
  [60, 3],
])('cuts a page of %i lines between them into %i parts, and loses none', (lines, count) => {
  const parts = splitPage(print(lines), 3)
  expect(parts).toHaveLength(count)
  expect(parts.flatMap((part) => linesOf(part, lines))).toEqual(
    Array.from({ length: lines }, (_, line) => line),
  )
})
