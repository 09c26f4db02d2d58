/** The days of each entry, by its id, on which something is booked twice. */
export type ClashDays = ReadonlyMap<string, readonly number[]>

const amber = 'rgb(var(--v2-status-warning-fill))'

/** Paints the days of a bar that are booked twice; nothing for a bar without any. */
export function clashPicture(
  clashes: ClashDays | undefined,
  id: string,
  first: number,
  last: number,
): string | undefined {
  const days = (clashes?.get(id) ?? []).filter((day) => day >= first && day <= last)
  if (!days.length) return undefined
  const at = (day: number) => `${((day - first) / (last - first + 1)) * 100}%`
  const stops = days.map(
    (day) => `transparent ${at(day)}, ${amber} ${at(day)} ${at(day + 1)}, transparent ${at(day + 1)}`,
  )
  return `linear-gradient(90deg, ${stops.join(', ')})`
}
