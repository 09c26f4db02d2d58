import { hastenCleanUp } from './hastenCleanUp'

/** Small files wait for their drive more than they keep it busy. */
const laneCount = 16
const smallFile = 1 << 20
const bigFile = 32 << 20

/** After so many files the browser holds as much as a small clip for them. */
const cleansEvery = 16

/** Works on several items at once, begun in their order. The first failure ends it, after what is under way. */
export async function inLanes<T extends { size: number }>(
  items: Iterable<T>,
  work: (item: T) => Promise<void>,
  { bigAtOnce = 2 } = {},
): Promise<void> {
  const running = new Set<Promise<void>>()
  const failures: unknown[] = []
  let free = laneCount
  let begun = 0
  for (const item of items) {
    begun += 1
    if (begun % cleansEvery === 0) hastenCleanUp()
    const lanes = item.size < smallFile ? 1 : item.size < bigFile ? 2 : laneCount / bigAtOnce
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
