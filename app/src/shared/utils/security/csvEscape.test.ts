/*
 * Checks which cells get an apostrophe, which get quotes and which stay as they are, for single
 * cells and a small table.
 */
import { expect, it } from 'vitest'
import { buildCsv } from '../io/buildCsv'
import { csvEscapeCell } from './csvEscape'

// -1.234,50 passes as a number and is quoted only for its comma, the default separator.
it.each([
  ['=SUM(A1)', "'=SUM(A1)"],
  ['  =1', "'  =1"],
  ['@x', "'@x"],
  ['-x', "'-x"],
  ['-1+cmd|x', "'-1+cmd|x"],
  ['-12.5', '-12.5'],
  ['-1.234,50', '"-1.234,50"'],
  [-1e-7, '-1e-7'],
  [0, '0'],
  ['x;=1+1;', "x;'=1+1;"],
  ['a\t@b', "a\t'@b"],
  ['＝1', "'＝1"],
  ['a;-3', 'a;-3'],
  ['a;-3+cmd|x', "a;'-3+cmd|x"],
  [undefined, ''],
  ['say "A"', '"say ""A"""'],
])('writes %j as %s', (value, cell) => {
  expect(csvEscapeCell(value)).toBe(cell)
})

it('quotes only what its separator splits', () => {
  expect(buildCsv(['a', 'b'], [['1,5', 'x;y']], { separator: ';' })).toBe('a;b\r\n1,5;"x;y"')
})
