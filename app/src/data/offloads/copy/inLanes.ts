/** Small files wait for their drive more than they keep it busy. */
const laneCount = 8
const bigFile = 32 << 20

/** Works on several items at once, begun in their order. The first failure ends it, after what is under way. */
export async function inLanes<T extends { size: number }>(
  items: Iterable<T>,
  work: (item: T) => Promise<void>,
  { bigAtOnce = 2 } = {},
): Promise<void> {
  const running = new Set<Promise<void>>()
  const failures: unknown[] = []
  let free = laneCount
  for (const item of items) {
    const lanes = item.size < bigFile ? 1 : laneCount / bigAtOnce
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
