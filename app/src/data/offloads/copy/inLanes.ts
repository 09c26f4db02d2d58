/** Of the eight lanes a big file takes four. Small ones wait for their drive more than they keep it busy. */
const laneCount = 8
const bigFile = 32 << 20
export const lanesOf = ({ size }: { size: number }): number => (size >= bigFile ? 4 : 1)

/** Works on several items at once, begun in their order. The first failure ends it, after what is under way. */
export async function inLanes<T extends { size: number }>(
  items: Iterable<T>,
  work: (item: T) => Promise<void>,
): Promise<void> {
  const running = new Set<Promise<void>>()
  const failures: unknown[] = []
  let free = laneCount
  for (const item of items) {
    const lanes = lanesOf(item)
    while (free < lanes) await Promise.race(running)
    if (failures.length) break
    free -= lanes
    const done: Promise<void> = work(item)
      .catch((error: unknown) => void failures.push(error))
      .finally(() => {
        free += lanes
        running.delete(done)
      })
    running.add(done)
  }
  await Promise.all(running)
  if (failures.length) throw failures[0]
}
