import { expect, it } from 'vitest'
import { momentForCustomer } from './paperDates'

it.each([
  ['en', '2 April 2026, 18:05'],
  ['de', '2.4.2026, 18:05'],
])('writes a moment so that nobody takes its day for a month (%s)', (language, text) => {
  expect(momentForCustomer('2026-04-02T18:05', language)).toBe(text)
})
