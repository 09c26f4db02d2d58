import { Refusal } from '../http/refusal'
import type { Share } from '../limits'

/** Devices know 429: they say that it was too much, or try again by themselves. */
const serverIsBusy = () =>
  new Refusal(429, 'over_request_rate_limit', 'Too many ask for this at once. Try again in a moment.')

/**
 * Lets so many through at once. The others wait in their order, and only so many of them: of one person, where it is known,
 * a quarter at most.
 */
export function createGate({ atOnce, waiting }: Share) {
  const queue: (() => void)[] = []
  const places = new Map<string, number>()
  let inside = 0

  async function enter<Result>(work: () => Promise<Result>): Promise<Result> {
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

  return async <Result>(work: () => Promise<Result>, person?: string): Promise<Result> => {
    if (!person) return enter(work)
    const place = places.get(person) ?? 0
    if (place >= waiting / 4) throw serverIsBusy()
    places.set(person, place + 1)
    try {
      return await enter(work)
    } finally {
      const left = (places.get(person) ?? 1) - 1
      if (left) places.set(person, left)
      else places.delete(person)
    }
  }
}
