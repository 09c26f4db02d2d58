/**
 * Turns monthly income and expense into rectangles for a chart whose y grows downwards. Both bars
 * of a month share one scale and end on the same base line, so their heights compare across all
 * months.
 */
interface ChartMonth {
  /** "YYYY-MM" */
  month: string
  income: number
  expense: number
}

interface Bar {
  x: number
  y: number
  width: number
  height: number
}

const top = 8
const bottom = 24
const side = 8

/** Where the bars of each month stand: what came in left of its middle, what went out right of it. */
export function buildIncomeExpenseChart(
  months: readonly ChartMonth[],
  { width = 640, height = 200 }: { width?: number; height?: number } = {},
) {
  const plotHeight = height - top - bottom
  const baseY = top + plotHeight
  // At least 1, so that barOf never divides by zero when no month has money.
  const max = Math.max(1, ...months.flatMap(({ income, expense }) => [income, expense]))
  const slot = (width - 2 * side) / Math.max(1, months.length)
  // Twelve months at width 640 give slots of 52, bars of 16.64 and a gap of 6.24.
  const barWidth = Math.max(2, slot * 0.32)
  const gap = slot * 0.12
  const barOf = (value: number, x: number): Bar => {
    const barHeight = (Math.max(0, value) / max) * plotHeight
    return { x, y: baseY - barHeight, width: barWidth, height: barHeight }
  }
  const bars = months.map(({ month, income, expense }, index) => {
    const middle = side + slot * (index + 0.5)
    return {
      month,
      x: middle,
      income: barOf(income, middle - gap / 2 - barWidth),
      expense: barOf(expense, middle + gap / 2),
    }
  })
  return { width, height, baseY, max, bars }
}
