import { expect, it } from 'vitest'
import { readCardSize } from './readCardSize'

it.each([
  ['1,5 TB', 'de', 1500],
  ['1.5tb', 'en', 1500],
  ['800 MB', 'en', 0.8],
  ['512', 'en', 512],
  ['480 GB', 'en', 480],
  ['TB', 'en', undefined],
])('reads %s as a size in gigabytes', (text, locale, size) => {
  expect(readCardSize(text, locale)).toBe(size)
})
