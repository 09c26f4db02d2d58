import { expect, it } from 'vitest'
import { isBlankPicture } from './isBlankPicture'

const width = 600
const height = 849

type Mark = readonly [x: number, y: number, width: number, height: number, gray: number]

const draw = (paper: readonly [number, number, number], marks: readonly Mark[]) => {
  const data = new Uint8ClampedArray(width * height * 4)
  for (let index = 0; index < data.length; index += 4) data.set([...paper, 255], index)
  for (const [left, top, across, down, gray] of marks) {
    for (let y = top; y < top + down; y++) {
      for (let x = left; x < left + across; x++) data.set([gray, gray, gray], (y * width + x) * 4)
    }
  }
  return { data, width, height }
}

const white = [250, 250, 248] as const
const lineOfWriting = (gray: number) =>
  Array.from({ length: 12 }, (_, letter): Mark => [120 + letter * 8, 100, 2, 12, gray])

it.each<[string, boolean, readonly [number, number, number], readonly Mark[]]>([
  ['an empty page', true, white, []],
  ['yellow paper', true, [240, 225, 180], []],
  [
    'specks of dust',
    true,
    white,
    [
      [200, 300, 3, 3, 60],
      [400, 500, 4, 3, 60],
    ],
  ],
  [
    'holes and the shadow of an edge',
    true,
    white,
    [
      [18, 280, 20, 20, 60],
      [590, 0, 10, height, 110],
    ],
  ],
  ['what shines through from the back', true, white, lineOfWriting(222)],
  ['a short line', false, white, lineOfWriting(60)],
  ['a line in pencil', false, white, lineOfWriting(180)],
  ['a signature', false, white, [[340, 700, 60, 2, 60]]],
  ['a dark picture', false, [40, 40, 40], []],
])('tells %s from a page with something on it', (_, isBlank, paper, marks) => {
  expect(isBlankPicture(draw(paper, marks))).toBe(isBlank)
})
