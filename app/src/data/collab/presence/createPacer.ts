/** Does something at once, and again at most every `pauseMs`; the last request is always heeded. */
export function createPacer(work: () => void, pauseMs: number) {
  let pause: ReturnType<typeof setTimeout> | undefined
  let isWanted = false
  const run = () => {
    isWanted = false
    pause = setTimeout(() => {
      pause = undefined
      if (isWanted) run()
    }, pauseMs)
    work()
  }
  return {
    request() {
      if (pause) isWanted = true
      else run()
    },
    stop: () => clearTimeout(pause),
  }
}
