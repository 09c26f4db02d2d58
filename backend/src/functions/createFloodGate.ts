const minute = 60_000

/** Answers whether somebody has asked more than `most` times within a minute. */
export function createFloodGate(most: number): (who: string) => boolean {
  const asked = new Map<string, number>()
  let countedUntil = 0
  return (who) => {
    const now = Date.now()
    if (now > countedUntil) {
      asked.clear()
      countedUntil = now + minute
    }
    const count = (asked.get(who) ?? 0) + 1
    asked.set(who, count)
    return count > most
  }
}
