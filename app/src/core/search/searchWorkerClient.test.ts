import { beforeEach, expect, it, vi } from 'vitest'

type Message = { type: string; requestId: number; query: string }

class FakeWorker {
  static last: FakeWorker
  static isBroken = false
  onmessage?: (event: { data: object }) => void
  onerror?: (event: { message: string }) => void
  sent: Message[] = []
  constructor() {
    if (FakeWorker.isBroken) throw new Error('no module workers')
    FakeWorker.last = this
  }
  postMessage = (message: Message) => this.sent.push(message)
  terminate = vi.fn()
  answer = (place: number) => {
    const { type, requestId, query } = this.sent[place] as Message
    this.onmessage?.({ data: { type, requestId, suggestions: [query] } })
  }
}

const load = () => {
  vi.resetModules()
  return import('./searchWorkerClient')
}

beforeEach(() => {
  FakeWorker.isBroken = false
  vi.stubGlobal('Worker', FakeWorker)
  vi.useFakeTimers()
  return () => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  }
})

it('asks for one suggestion at a time, and of those that wait for the newest alone', async () => {
  const { suggestInWorker } = await load()
  const answers = ['a', 'al', 'ale'].map((query) => suggestInWorker({ query }))
  await expect(answers[1]).resolves.toBeNull()
  const worker = FakeWorker.last
  expect(worker.sent.map(({ query }) => query)).toEqual(['a'])
  worker.answer(0)
  await expect(answers[0]).resolves.toEqual({ suggestions: ['a'] })
  await vi.advanceTimersByTimeAsync(0)
  worker.answer(1)
  await expect(answers[2]).resolves.toEqual({ suggestions: ['ale'] })
})

it('gives up a request after two seconds, and ignores what comes later', async () => {
  const { searchInWorker } = await load()
  const answer = searchInWorker({ query: 'a' })
  await vi.advanceTimersByTimeAsync(2000)
  await expect(answer).resolves.toBeNull()
  FakeWorker.last.answer(0)
})

it('answers all that wait as soon as the worker fails, and goes on without it', async () => {
  const { isSearchWorkerAvailable, searchInWorker, suggestInWorker } = await load()
  const answers = [
    searchInWorker({ query: 'a' }),
    suggestInWorker({ query: 'a' }),
    suggestInWorker({ query: 'b' }),
  ]
  FakeWorker.last.onerror?.({ message: 'script not found' })
  await expect(Promise.all(answers)).resolves.toEqual([null, null, null])
  expect(isSearchWorkerAvailable()).toBe(false)
  await expect(searchInWorker({ query: 'a' })).resolves.toBeNull()
})

it('does without a worker where there can be none', async () => {
  FakeWorker.isBroken = true
  const { indexSearchCategories, isSearchWorkerAvailable, suggestInWorker } = await load()
  indexSearchCategories([])
  await expect(suggestInWorker({ query: 'a' })).resolves.toBeNull()
  expect(isSearchWorkerAvailable()).toBe(false)
})
