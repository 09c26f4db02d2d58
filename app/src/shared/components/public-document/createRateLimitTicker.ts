/**
 * Tells the seconds that are left, at once and then each second, until `end` has passed. Answers the function that
 * stops it.
 */
export function createRateLimitTicker(
  end: string | number | Date,
  onTick: (secondsLeft: number) => void,
  onEnd?: () => void,
): () => void {
  const endsAt = new Date(end).getTime()
  if (Number.isNaN(endsAt)) {
    onEnd?.()
    return () => {}
  }
  if (typeof onTick !== 'function') throw new Error('createRateLimitTicker: onTick must be a function')
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  const tick = () => {
    const left = endsAt - Date.now()
    if (left > 0) {
      onTick(Math.ceil(left / 1000))
      return true
    }
    stop()
    onTick(0)
    onEnd?.()
    return false
  }
  if (tick()) timer = setInterval(tick, 1000)
  return stop
}
