import { expect, it } from 'vitest'
import { farthest, focusMarks, markAt, markFrom, placeOf, stopMarks } from './ringMarks'

const stops = stopMarks(1.8, String)

it('turns from mark to mark, and no further than the lens goes', () => {
  for (const [from, steps, to] of [
    [2.8, 1, 3.2],
    [2.8, -1, 2.5],
    // Typed between two marks.
    [3, 1, 3.2],
    [3, -1, 2.8],
    [1.8, -10, 1.8],
    [22, Number.POSITIVE_INFINITY, 32],
    [22, Number.NEGATIVE_INFINITY, 1.8],
  ] as const)
    expect(markFrom(stops, from, steps)?.value, `${steps} from ${from}`).toBe(to)
  for (const { value, place } of stops) {
    expect(placeOf(stops, value)).toBe(place)
    expect(markAt(stops, place + 3)?.value).toBe(value)
  }
  expect(placeOf(stops, 0.7)).toBe(stops[0]?.place)
  expect(placeOf(stops, 128)).toBe(stops.at(-1)?.place)
})

it('engraves round distances up to infinity, wider apart the less is sharp', () => {
  for (const [pixels, units, labels] of [
    [512, 'metric', ['1', '1.2', '2', '4', '∞']],
    [2048, 'metric', ['2.4', '2.6', '3', '10', '∞']],
    [512, 'imperial', ['4', '6', '∞']],
  ] as const) {
    const feet = units === 'imperial' ? 0.3048 : 1
    const marks = focusMarks(0.45, pixels, units, (metres) => String(Number((metres / feet).toFixed(2))))
    const labelled = marks.filter(({ label }) => label)
    expect(labelled.map(({ label }) => label)).toEqual(expect.arrayContaining([...labels]))
    expect(marks.at(-1)).toMatchObject({ value: farthest, label: '∞' })
    const gaps = labelled.slice(1).map(({ place }, index) => place - (labelled[index]?.place ?? 0))
    expect(Math.min(...gaps)).toBeGreaterThan(20)
  }
})
