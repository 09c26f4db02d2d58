/*
 * Checks the steps of comparing two documents: pairing their pages, marking differing pixels,
 * finding the places of change and summing up. Pages are made by hand from a few pixels or words,
 * so each expected number can be worked out on paper.
 */
import { expect, it } from 'vitest'
import { comparePagePixelDiff, type PageImage } from './comparePagePixelDiff'
import { findPlaces } from './findPlaces'
import { type PagePair, pairInOrder } from './pairPages'
import { summarizePageDiffs } from './summarizePageDiffs'

const image = (width: number, height: number, ...pixels: number[][]): PageImage => ({
  width,
  height,
  data: Uint8ClampedArray.from(pixels.flat()),
})

// Blue differs by 11 in the first pixel, which is over 10, and by exactly 10 in the second, which
// still counts as equal. That one fades to 20.26 * 0.25 + 191.25, rounded to 196. The third
// differs in alpha alone.
it('paints what differs by more than the threshold over a faded page, and ignores transparency', () => {
  const before = image(3, 1, [0, 0, 100, 255], [10, 10, 100, 255], [0, 0, 0, 255])
  const after = image(3, 1, [0, 0, 111, 255], [10, 10, 110, 255], [0, 0, 0, 9])
  const diff = comparePagePixelDiff(before, after, { channelThreshold: 10, highlight: [1, 2, 3] })
  expect(diff).toMatchObject({ diffPixels: 1, totalPixels: 3 })
  expect([...diff.diffBuffer]).toEqual([1, 2, 3, 255, 196, 196, 196, 255, 191, 191, 191, 255])
  expect(() => comparePagePixelDiff(before, image(1, 1, [0, 0, 0, 0]))).toThrow(
    'comparePagePixelDiff: dimensions must match (got A=3x1, B=1x1)',
  )
})

it('sums pages up', () => {
  const entries = [
    { hasDiff: false, diffPercent: 0.4 },
    { hasDiff: true, diffPercent: 12.5 },
  ]
  const sum = { total: 2, identical: 1, different: 1, missingPages: 0, maxDiffPercent: 12.5 }
  expect(summarizePageDiffs(entries)).toEqual(sum)
  // A page that is missing on one side counts as different, and as 100 percent.
  expect(summarizePageDiffs([...entries, { missingIn: 'after' }])).toEqual({
    ...sum,
    total: 3,
    different: 2,
    missingPages: 1,
    maxDiffPercent: 100,
  })
  expect(Object.values(summarizePageDiffs([]))).toEqual([0, 0, 0, 0, 0])
})

it('finds a changed digit, but no single specks', () => {
  // In rows of 100 pixels, 5, 6 and 105 touch each other in the top left corner, while 9950 and
  // 9952 lie apart in the last row. Places are fractions of the page.
  const changed = new Set([5, 6, 105, 9950, 9952])
  expect(findPlaces(100, 100, (pixel) => changed.has(pixel))).toEqual([
    { x: 0, y: 0, width: 0.1, height: 0.1 },
  ])
})

it.each([
  ['abcdef', 'abcdef', 'aa bb cc dd ee ff'],
  ['abcdef', 'abXcdef', 'aa bb -X cc dd ee ff'],
  ['abcdef', 'acdef', 'aa b- cc dd ee ff'],
  ['abcdef', 'abXdef', 'aa bb cX dd ee ff'],
  ['abc', 'abcde', 'aa bb cc -d -e'],
])('pairs the pages %s with %s', (before, after, expected) => {
  const reader = (pages: string) => (index: number) => {
    const page = pages[index]
    // Any two different pages share five of their 20 words, so pairing must cope with some
    // likeness between strangers.
    const words = Array.from({ length: 20 }, (_, word) => (word < 5 ? `${word}` : `${page}${word}`))
    return page ? { words: new Set(words), look: [] } : null
  }
  // Writes a pair as two letters, with "-" for the side that has no page; page numbers count from
  // 1.
  const wordOf = (pair: PagePair) =>
    (pair.before ? before[pair.before - 1] : '-') + (pair.after ? (after[pair.after - 1] ?? '') : '-')
  expect([...pairInOrder(reader(before), reader(after))].map(wordOf).join(' ')).toBe(expected)
})
