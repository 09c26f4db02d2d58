/** The years after its own for which the law wants a paper kept (§ 147 AO, § 14b UStG). */
export const keptYears = { invoice: 8, receipt: 8, agreement: 10 } as const

type Day = string | null | undefined

/** The year in which a paper of this day may go; undefined where no day is known, as then nobody can tell. */
export function freeYearOf(day: Day, years: number): number | undefined {
  const year = Number(/^\d{4}(?=-)/.exec(day ?? '')?.[0])
  return year ? year + years + 1 : undefined
}

/** Whether the law no longer asks for a paper of this day. */
export function isFreeToGo(day: Day, years: number, thisYear = new Date().getFullYear()): boolean {
  const year = freeYearOf(day, years)
  return year !== undefined && year <= thisYear
}
