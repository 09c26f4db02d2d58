type Span = { first: number; last: number }

/** A margin, so that a period can be dragged out of the time in view. */
const margin = 7
const shortest = 42
/** What is further away has a wrong year, and would draw a million days. */
const farthest = 1100

/** The days that a project's calendar shows, from its first to its last. */
export function daysInView(periods: readonly Span[], events: readonly Span[], today: number) {
  const around = periods[0]?.first ?? today
  const near = [...periods, ...events].filter(
    ({ first, last }) => first >= around - farthest && last <= around + farthest,
  )
  const first = Math.min(...near.map((span) => span.first), near.length ? Infinity : today) - margin
  const last = Math.max(...near.map((span) => span.last), near.length ? -Infinity : today) + margin
  return { first, length: Math.max(last - first + 1, shortest) }
}
