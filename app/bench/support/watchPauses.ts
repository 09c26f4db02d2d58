/** Measures the longest time between two frames of the page. */
export function watchPauses() {
  let pause = 0
  let isRunning = true
  let last = performance.now()
  const watch = () => {
    const now = performance.now()
    pause = Math.max(pause, now - last)
    last = now
    if (isRunning) requestAnimationFrame(watch)
  }
  requestAnimationFrame(watch)
  return {
    stop() {
      isRunning = false
      return pause
    },
  }
}
