/*
 * Pins down how pasted text turns into addresses in small letters, first one at a time, then as
 * lists.
 */
import { expect, it } from 'vitest'
import { readEmail, readEmails } from '.'

it.each([
  ' Ida@Example.org ',
  'Ida Holm <ida@example.org>',
  '"Holm, Ida" <ida@example.org>,',
  'mailto:ida@example.org?subject=Hello',
  'ida@example.org.',
])('finds the address in what people paste: %s', (text) => {
  expect(readEmail(text)).toBe('ida@example.org')
})

// The last row holds no @, so the whole text is read as one entry.
it.each([
  ['"Holm, Ida" <ida@example.org>, Bo Berg <bo@example.org>', ['ida@example.org', 'bo@example.org']],
  ['ida@example.org;bo@example.org;', ['ida@example.org', 'bo@example.org']],
  ['ida@example.org Bo Berg <bo@example.org>', ['ida@example.org', 'bo@example.org']],
  ['Ida', ['ida']],
])('finds all addresses in %s', (text, emails) => {
  expect(readEmails(text)).toEqual(emails)
})
