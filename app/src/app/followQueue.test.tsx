import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { eventBus } from '@/shared/services/eventBus'
import { followQueue } from './followQueue'

/** Windows of one browser: each hears what the others say. */
class Channel extends EventTarget {
  static open: Channel[] = []
  constructor() {
    super()
    Channel.open.push(this)
  }
  postMessage(data: unknown) {
    for (const other of Channel.open) {
      if (other !== this) other.dispatchEvent(new MessageEvent('message', { data }))
    }
  }
  close() {}
}

let stop = () => {}
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('BroadcastChannel', Channel)
})
afterEach(() => {
  stop()
  Channel.open = []
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

const hourMs = 3_600_000

it('lets an empty queue rest until something comes in any window, and tries each minute while anything is left', async () => {
  let waiting = 0
  const onFailure = vi.fn()
  const deliver = vi.fn(async () => waiting > 0)
  stop = followQueue({ event: 'mail:waiting', deliver, onFailure })
  const triesIn = async (ms: number) => {
    deliver.mockClear()
    await vi.advanceTimersByTimeAsync(ms)
    return deliver.mock.calls.length
  }
  await vi.advanceTimersByTimeAsync(0)
  expect(deliver).toHaveBeenCalledTimes(1)
  expect(await triesIn(hourMs)).toBe(0)

  const comings = [
    () => eventBus.publish('mail:waiting'),
    () => new Channel().postMessage('mail:waiting'),
    () => window.dispatchEvent(new Event('online')),
  ]
  for (const come of comings) {
    waiting = 1
    come()
    await vi.advanceTimersByTimeAsync(0)
    expect(await triesIn(hourMs)).toBe(60)
    waiting = 0
    expect(await triesIn(hourMs)).toBe(1)
  }

  deliver.mockRejectedValueOnce(new Error('The database is busy'))
  eventBus.publish('mail:waiting')
  await vi.advanceTimersByTimeAsync(0)
  expect(onFailure).toHaveBeenCalledTimes(1)
  expect(await triesIn(hourMs)).toBe(1)

  waiting = 1
  eventBus.publish('mail:waiting')
  await vi.advanceTimersByTimeAsync(0)
  // Others who share this process may have timers of their own.
  const count = vi.getTimerCount()
  stop()
  expect(vi.getTimerCount()).toBe(count - 1)
})
