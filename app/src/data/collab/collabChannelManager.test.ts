import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createChannelManager } from './collabChannelManager'

/** A realtime client whose channels answer when the test says so. */
function createClient() {
  const open: FakeChannel[] = []
  const made: FakeChannel[] = []
  class FakeChannel {
    bindings: string[] = []
    state = 'joined'
    tell = (_status: string) => {}
    readonly topic: string
    constructor(name: string) {
      this.topic = `realtime:${name}`
    }
    on(type: string, { table, event }: { table?: string; event: string }) {
      this.bindings.push(`${type} ${table ?? event}`)
      return this
    }
    subscribe(listener: (status: string) => void) {
      this.tell = listener
      return this
    }
  }
  const client = {
    channel(name: string) {
      const channel = new FakeChannel(name)
      open.push(channel)
      made.push(channel)
      return channel
    },
    getChannels: () => open,
    async removeChannel(channel: FakeChannel) {
      open.splice(open.indexOf(channel), 1)
      channel.tell('CLOSED')
    },
  }
  return { client: client as never, open, made }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'info').mockReturnValue()
})
afterEach(() => void vi.useRealTimers())

const table = (name: string) => ({ event: '*', table: name }) as const
const nothing = () => {}

it('keeps one channel for all features of a project, until the last of them leaves', async () => {
  const { client, open, made } = createClient()
  const manager = createChannelManager()
  const stop = manager.connect(client)
  const first = manager.subscribeProjectTable('p', table('project_changes'), nothing)
  const second = manager.subscribeProjectBroadcast('p', 'presence', nothing)
  await vi.advanceTimersByTimeAsync(1000)
  expect(made.map(({ bindings }) => bindings)).toEqual([
    ['postgres_changes project_changes', 'broadcast presence'],
  ])
  // Only a new binding to a table needs a new channel, which keeps the others.
  const third = manager.subscribeProjectBroadcast('p', 'cursor', nothing)
  const fourth = manager.subscribeProjectTable('p', table('sync_entities'), nothing)
  await vi.advanceTimersByTimeAsync(5000)
  expect(open).toHaveLength(1)
  expect(made).toHaveLength(2)
  expect(open[0]?.bindings).toHaveLength(4)
  for (const leave of [first, first, second, third]) leave()
  expect(open).toHaveLength(1)
  fourth()
  expect(open).toHaveLength(0)
  expect(vi.getTimerCount()).toBe(0)
  stop()
})

it('joins again after a failure, later each time, and says so to whoever may have missed something', async () => {
  const { client, open, made } = createClient()
  const manager = createChannelManager()
  const stop = manager.connect(client)
  const onJoined = vi.fn()
  manager.subscribeProjectTable('p', table('project_changes'), nothing)
  manager.onProjectChannelJoined('p', onJoined)
  vi.spyOn(Math, 'random').mockReturnValue(0.5) // no jitter
  await vi.advanceTimersByTimeAsync(100)
  for (const delay of [1000, 2000, 4000]) {
    open[0]?.tell('CHANNEL_ERROR')
    const count = made.length
    await vi.advanceTimersByTimeAsync(delay - 1)
    expect(made).toHaveLength(count)
    await vi.advanceTimersByTimeAsync(200)
    expect(made).toHaveLength(count + 1)
  }
  open[0]?.tell('SUBSCRIBED')
  expect(onJoined).toHaveBeenCalledTimes(1)
  const [channel] = open
  if (channel) channel.state = 'errored'
  await vi.advanceTimersByTimeAsync(16_000)
  expect(open[0]).not.toBe(channel)
  stop()
})
