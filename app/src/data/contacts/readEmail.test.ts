import { expect, it } from 'vitest'
import { readEmail } from '.'

it.each([
  ' Ida@Example.org ',
  'Ida Holm <ida@example.org>',
  '"Holm, Ida" <ida@example.org>,',
  'mailto:ida@example.org?subject=Hello',
  'ida@example.org.',
])('finds the address in what people paste: %s', (text) => {
  expect(readEmail(text)).toBe('ida@example.org')
})
