/** Shorter than a frame, so that typing stays smooth. */
const longestWork = 8

/** Lets the page answer keys and draw; a timer would wait longer. */
export const giveWay = () =>
  new Promise<void>((resolve) => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => {
      port1.close()
      resolve()
    }
    port2.postMessage(null)
  })

/** Makes a pause for loops that wait in each turn: it is taken whenever the page had no time for a while. */
export function createBreather(): () => Promise<void> {
  let last = performance.now()
  return async () => {
    if (performance.now() - last <= longestWork) return
    await giveWay()
    last = performance.now()
  }
}

/** Works through steps and pauses between them, so that the page stays smooth. Answers what they end with. */
export async function throughSteps<Step, Result>(
  steps: Iterator<Step, Result>,
  signal?: AbortSignal,
  onStep: (step: Step) => void = () => {},
): Promise<Result> {
  let started = performance.now()
  for (;;) {
    const { done, value } = steps.next()
    if (done) return value
    if (performance.now() - started <= longestWork) continue
    onStep(value)
    await giveWay()
    signal?.throwIfAborted()
    started = performance.now()
  }
}

/** Between two frames of a page that moves there is less time. */
const frame = 17
const longestWait = 5000

/** Until nothing moves on the page, such as while somebody scrolls; one that always moves gives a slice now and then. */
const whenCalm = () =>
  new Promise<void>((resolve) => {
    if (typeof requestIdleCallback !== 'function') return void giveWay().then(resolve)
    const start = performance.now()
    const look = (deadline: IdleDeadline) => {
      if (deadline.timeRemaining() > frame || performance.now() - start > longestWait) resolve()
      else requestIdleCallback(look, { timeout: longestWait })
    }
    requestIdleCallback(look, { timeout: longestWait })
  })

/** Takes steps that nobody waits for: however long one takes, scrolling stays smooth. */
export async function whileCalm<Result>(
  steps: Iterator<unknown, Result>,
  signal: AbortSignal,
): Promise<Result> {
  for (;;) {
    await whenCalm()
    signal.throwIfAborted()
    const start = performance.now()
    do {
      const { done, value } = steps.next()
      if (done) return value
    } while (performance.now() - start < longestWork)
  }
}

/** Takes all steps without a pause, for tests and for small amounts. */
export function atOnce<Result>(steps: Iterator<unknown, Result>): Result {
  for (;;) {
    const { done, value } = steps.next()
    if (done) return value
  }
}

/** Goes through many rows without blocking the page. Throws once the signal is aborted. */
export function inSlices<Row>(
  rows: readonly Row[],
  size: number,
  work: (slice: readonly Row[]) => void,
  signal: AbortSignal,
): Promise<void> {
  function* slices() {
    for (let start = 0; start < rows.length; start += size) {
      yield
      work(rows.slice(start, start + size))
    }
  }
  return throughSteps(slices(), signal)
}
