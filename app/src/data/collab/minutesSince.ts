const soonMinutes = 5
const mostMinutes = 10_000_000

/** For how long something has waited for a network; 0 for some moments. The clock of this device only measures that. */
export function minutesSince(time = Date.now()): number {
  const minutes = Math.round((Date.now() - time) / 60_000)
  return minutes < soonMinutes ? 0 : Math.min(minutes, mostMinutes)
}
