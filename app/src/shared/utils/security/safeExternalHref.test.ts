/*
 * Checks which texts become links and which are refused, and how a text is flattened for one-line
 * columns.
 */
import { expect, it } from 'vitest'
import { sanitizeCsvText } from './csvSanitizer'
import { safeExternalHref } from './safeExternalHref'

// Given protocols replace the default schemes: with HTTPS alone an http address is refused, and an
// empty list refuses even https.
it.each([
  ['Kranich.example/Gear', undefined, 'https://kranich.example/Gear'],
  ['MAILTO:a@b.example', undefined, 'mailto:a@b.example'],
  ['javascript:alert(1)', undefined, null],
  ['java\nscript:alert(1)', undefined, null],
  ['//evil.example', { allowRelative: true }, null],
  ['/\\evil.example', { allowRelative: true }, null],
  ['/help', undefined, null],
  ['/help', { allowRelative: true }, '/help'],
  ['https://a.example/b c', undefined, null],
  ['http://a.example', { protocols: ['HTTPS'] }, null],
  ['https://a.example', { protocols: [] }, null],
  [null, undefined, null],
])('makes %j with %j the link %j', (value, options, link) => {
  expect(safeExternalHref(value, options)).toBe(link)
})

it('flattens a text for one-line columns', () => {
  // CR and LF turn into a space each, hence the two.
  expect(['a\r\n<b>', '-12', '\tx', undefined].map(sanitizeCsvText)).toEqual(['a  _b_', "'-12", "'\tx", ''])
})
