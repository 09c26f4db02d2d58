/** Long enough to bridge a slow file, short enough to notice a slow drive. */
const spanMs = 30_000
/** Nobody can tell a speed from less. */
const shortestMs = 3_000
const sampleMs = 500

/** How much is done in a millisecond, as of late; null before there is a speed to reckon with. */
export function createPace(now: () => number = () => performance.now()) {
  let samples: { at: number; done: number }[] = []
  let done = 0
  return {
    add(work: number) {
      if (!samples.length) samples = [{ at: now(), done }]
      done += work
      const last = samples.at(-1)
      if (last && now() - last.at < sampleMs) return
      samples.push({ at: now(), done })
      while (samples.length > 2 && now() - (samples[1]?.at ?? 0) > spanMs) samples.shift()
    },
    get(): number | null {
      const [first] = samples
      const elapsed = first ? now() - first.at : 0
      return first && elapsed >= shortestMs && done > first.done ? (done - first.done) / elapsed : null
    },
    /** Begins a new speed after a pause. */
    reset() {
      samples = []
    },
  }
}
