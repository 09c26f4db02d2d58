/*
 * Draws the agreed days of a contract as a small timeline. Dates become day numbers, which give
 * each tick its place on a canvas, and week labels are laid below it.
 */
import { dayNumber, toDay } from '@common/wallTime'
import type { CanvasElement, Content } from 'pdfmake/interfaces'
import type { AgreedDay } from '@/data/contracts'
import { weekOf } from '@/shared/utils/calendarDays'
import { contentWidth } from '../paper'
import type { Paper } from '../pdfDocument'

/** More would not be told apart. */
const longest = 200
const tall = 16
const short = 8
/** The width between two dates below the line, in points. */
const labelWidth = 34

/** A tick for each agreed day, shooting days twice as tall as the others, with the dates of the weeks below. */
export function contractDays({ colors }: Paper, schedule: readonly AgreedDay[]): Content[] {
  // One entry per day, true if any entry of that date is a shooting day, so duplicates make one
  // tick.
  const days = new Map<number, boolean>()
  for (const { date, type } of schedule) {
    if (date) days.set(dayNumber(date), days.get(dayNumber(date)) || type === 'shooting')
  }
  const numbers = [...days.keys()].sort((a, b) => a - b)
  const first = numbers[0] ?? 0
  const last = numbers.at(-1) ?? 0
  // Two different days are needed, which also keeps the division below from a span of zero.
  if (numbers.length < 2 || last - first >= longest) return []
  const width = contentWidth.portrait
  // Ticks are at most 14 points apart and move closer for long spans. At 14, a day 10 days after
  // the first stands at 2 + 140 = 142.
  const pitch = Math.min(14, (width - 20) / (last - first))
  const placeOf = (day: number) => 2 + (day - first) * pitch
  const ticks = numbers.map(
    (day): CanvasElement => ({
      type: 'line',
      x1: placeOf(day),
      x2: placeOf(day),
      y1: days.get(day) ? 0 : tall - short,
      y2: tall,
      lineWidth: Math.min(2, pitch / 2),
      lineColor: colors.text,
    }),
  )
  const line: CanvasElement = {
    type: 'line',
    x1: 0,
    x2: width,
    y1: tall,
    y2: tall,
    lineWidth: 0.75,
    lineColor: colors.text,
  }
  // The leftmost place where the next label may start. A label skipped for lack of room does not
  // move it.
  let free = Number.NEGATIVE_INFINITY
  const labels = numbers.flatMap((day, index): Content[] => {
    const isFirstOfWeek = index === 0 || weekOf(day) !== weekOf(numbers[index - 1] ?? day)
    if (!isFirstOfWeek || placeOf(day) < free) return []
    free = placeOf(day) + labelWidth
    const [, month, date] = toDay(day).split('-').map(Number)
    return [
      {
        text: `${date}.${month}.`,
        fontSize: 6.5,
        color: colors.muted,
        relativePosition: { x: placeOf(day) - 2, y: 1 },
      },
    ]
  })
  // The labels are placed relatively and take up no height, so the blank line at the end keeps
  // room for them.
  return [{ canvas: [...ticks, line], margin: [0, 8, 0, 0] }, ...labels, { text: ' ', fontSize: 7 }]
}
