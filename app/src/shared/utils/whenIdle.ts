const longestWait = 1000

/** Runs the task once the page has nothing better to do, after a second at the latest. Answers how to cancel it. */
export function whenIdle(task: () => void): () => void {
  if (typeof requestIdleCallback === 'function') {
    const request = requestIdleCallback(() => task(), { timeout: longestWait })
    return () => cancelIdleCallback(request)
  }
  const timer = setTimeout(task, 100)
  return () => clearTimeout(timer)
}
