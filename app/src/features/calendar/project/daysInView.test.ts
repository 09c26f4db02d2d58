import { expect, it } from 'vitest'
import { daysInView } from './daysInView'

const today = 20_000
const span = (first: number, last = first) => ({ first: today + first, last: today + last })

it.each([
  ['nothing', [], [], -7, 42],
  ['a shoot and an event after it', [span(0, 40)], [span(60)], -7, 75],
  ['an event that ends in the year 9026', [span(0, 40)], [span(3, 2_500_000)], -7, 55],
  ['an event of the year 202, and no shoot', [], [span(-660_000)], -7, 42],
])('shows of %s what people plan', (_, periods, events, first, length) =>
  expect(daysInView(periods, events, today)).toEqual({ first: today + first, length }),
)
