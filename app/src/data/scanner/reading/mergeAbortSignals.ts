/** One signal that fires with the first of these; what is no signal is left out. */
export function mergeAbortSignals(signals: readonly unknown[]): AbortSignal | undefined {
  const given = signals.filter((signal) => signal instanceof AbortSignal)
  if (given.length < 2) return given[0]
  if (typeof AbortSignal.any === 'function') return AbortSignal.any(given)
  const merged = new AbortController()
  const aborted = given.find((signal) => signal.aborted)
  if (aborted) merged.abort(aborted.reason)
  else {
    for (const signal of given)
      signal.addEventListener('abort', () => merged.abort(signal.reason), { once: true })
  }
  return merged.signal
}
