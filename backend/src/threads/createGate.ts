import { Refusal } from '../http/refusal'
import type { Share } from '../limits'

/** Devices know 429: they say that it was too much, or try again by themselves. */
const serverIsBusy = () =>
  new Refusal(429, 'over_request_rate_limit', 'Too many ask for this at once. Try again in a moment.')

/** Lets so many through at once. The others wait in their order, and only so many of them. */
export function createGate({ atOnce, waiting }: Share) {
  const queue: (() => void)[] = []
  let inside = 0
  return async <Result>(work: () => Promise<Result>): Promise<Result> => {
    if (inside < atOnce) inside += 1
    else {
      if (queue.length >= waiting) throw serverIsBusy()
      await new Promise<void>((resolve) => queue.push(resolve))
    }
    try {
      return await work()
    } finally {
      const next = queue.shift()
      if (next) next()
      else inside -= 1
    }
  }
}
