const shortestMs = 2000
const longestMs = 30_000

/**
 * Says how long to wait before the next try. A connection that has just come back often fails once more, and must not
 * keep people waiting; one that is gone for longer is asked for rarely.
 */
export function createRetryPauses() {
  let failures = 0
  return {
    next: () => Math.min(longestMs, shortestMs * 2 ** failures++),
    reset() {
      failures = 0
    },
  }
}
