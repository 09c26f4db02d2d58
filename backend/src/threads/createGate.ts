import { Refusal } from '../http/refusal'
import type { Share } from '../limits'

/** Devices know 429: they say that it was too much, or try again by themselves. */
export const serverIsBusy = () =>
  new Refusal(429, 'over_request_rate_limit', 'Too many ask for this at once. Try again in a moment.')

/**
 * Lets so many through at once. The others wait, and only so many of them: of one person, where it is known, a quarter at
 * most. People take turns, so that whoever asks for one thing never waits behind all that another one asks for.
 */
export function createGate({ atOnce, waiting }: Share) {
  const queues = new Map<string, (() => void)[]>()
  const places = new Map<string, number>()
  let inside = 0
  let outside = 0

  function letNextIn(): void {
    const [first] = queues
    if (!first) {
      inside -= 1
      return
    }
    const [person, queue] = first
    const start = queue.shift()
    queues.delete(person)
    if (queue.length) queues.set(person, queue) // behind everybody else
    outside -= 1
    start?.()
  }

  async function enter<Result>(work: () => Promise<Result>, person = ''): Promise<Result> {
    if (inside < atOnce) inside += 1
    else {
      if (outside >= waiting) throw serverIsBusy()
      outside += 1
      await new Promise<void>((resolve) => {
        const queue = queues.get(person)
        if (queue) queue.push(resolve)
        else queues.set(person, [resolve])
      })
    }
    try {
      return await work()
    } finally {
      letNextIn()
    }
  }

  return async <Result>(work: () => Promise<Result>, person?: string): Promise<Result> => {
    if (!person) return enter(work)
    const place = places.get(person) ?? 0
    if (place >= waiting / 4) throw serverIsBusy()
    places.set(person, place + 1)
    try {
      return await enter(work, person)
    } finally {
      const left = (places.get(person) ?? 1) - 1
      if (left) places.set(person, left)
      else places.delete(person)
    }
  }
}
