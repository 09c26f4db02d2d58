import { reportError } from '@/shared/services/logger'
import { pause } from '@/shared/utils/pause'

const betweenMs = 200

/** Opens after three failures in a row; from then on requests come further and further apart. */
export const circuitBreaker = { failures: 0, maxFailures: 3, cooldownMs: 60_000, openedAt: 0 }

export function noteSuccess(): void {
  circuitBreaker.failures = 0
  circuitBreaker.openedAt = 0
}

export function noteFailure(): void {
  const { maxFailures, cooldownMs, openedAt } = circuitBreaker
  circuitBreaker.failures += 1
  if (circuitBreaker.failures < maxFailures || openedAt) return
  circuitBreaker.openedAt = Date.now()
  reportError({
    message: `Notification sync circuit breaker OPEN — pausing for ${cooldownMs / 1000}s after ${circuitBreaker.failures} consecutive failures`,
    source: 'notificationSync.circuitBreaker',
  })
}

const waiting: (() => Promise<void>)[] = []
let isDraining = false

async function drain(): Promise<void> {
  isDraining = true
  for (let next = waiting.shift(); next; next = waiting.shift()) {
    const { failures, maxFailures, cooldownMs } = circuitBreaker
    if (failures >= maxFailures) await pause(Math.min(cooldownMs, 1000 * 2 ** (failures - maxFailures + 1)))
    await next()
    await pause(betweenMs)
  }
  isDraining = false
}

/** One request after the other, in the order in which they were asked for. */
export function enqueue<T>(request: () => Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    waiting.push(() => request().then(resolve, reject))
    if (!isDraining) void drain()
  })
}
