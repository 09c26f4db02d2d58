const dayLength = 86_400_000

/** Days since 1970; NaN for a day that does not exist. */
export function dayNumber(text: unknown): number {
  if (typeof text !== 'string' || !/^\d{4}-\d{2}-\d{2}$/.test(text.trim())) return Number.NaN
  const time = Date.parse(text.trim())
  // "2026-02-30" would be read as a day in March.
  return new Date(time).toISOString().slice(0, 10) === text.trim() ? time / dayLength : Number.NaN
}

export const toDay = (day: number) => new Date(day * dayLength).toISOString().slice(0, 10)

/** 0 is Sunday. */
export const weekdayOf = (day: number) => (((day + 4) % 7) + 7) % 7
