import { expect, it } from 'vitest'
import { mergeLines } from '.'

it.each([
  ['both began an empty text', '', 'Two ramps', 'Truck at five', 'Truck at five\nTwo ramps'],
  ['one has gone on typing', 'Sa', 'Satz', 'Hello\nSa\nBye', 'Hello\nSatz\nBye'],
  ['neighbouring lines', 'a\nb', 'A\nb\nc', 'a\nB', 'A\nB\nc'],
  ['the same line', 'a\nb\nc', 'a\nx\nc', 'a\ny\nc', 'a\ny\nx\nc'],
  ['the same new line', 'a', 'a\nb', 'a\nb', 'a\nb'],
  ['the same new lines, and one more', 'a', 'a\nb\nc', 'a\nb\nc\nd', 'a\nb\nc\nd'],
  ['the same new line, and another one each', 'a', 'a\nb\nc', 'a\nb\nd', 'a\nb\nd\nc'],
  ['a new paragraph each', 'a', 'a\n\nb', 'a\n\nc', 'a\n\nc\n\nb'],
  ['a line that the other side has taken out', 'a\nb\nc', 'a\nB\nc', 'a\nc', 'a\nB\nc'],
  ['a line that nobody else has touched', 'a\nb\nc', 'a\nc', 'a\nb\nc\nd', 'a\nc\nd'],
  [
    'lines with markup',
    '<div>a</div><div>b</div>',
    '<div>a</div><div>B</div>',
    '<div>A</div><div><mark>b</mark></div>',
    '<div>A</div><div>B</div>',
  ],
])('merges longer texts line by line: %s', (_, was, mine, theirs, merged) => {
  expect(mergeLines(was, mine, theirs)).toBe(merged)
})
