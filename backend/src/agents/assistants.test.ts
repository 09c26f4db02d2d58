import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { Backend } from '../backend'
import { limits } from '../limits'
import { createAssistants } from './assistants'
import { type RunningAssistant, type StartAssistant, startInThreads } from './startThread'

const { atOnce } = limits.assistants

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function serve(start: StartAssistant) {
  const backend = { settings: {}, keys: {} } as unknown as Backend
  const assistants = createAssistants(backend, async () => new Response(), start)
  const ask = (id: string) =>
    assistants.ask(
      { id, uid: id, mayWrite: false },
      new Request('http://localhost/mcp', { method: 'POST', body: '{}' }),
    )
  return { ...assistants, ask }
}

/** Keys whose assistants answer at once, or, as "slow", never. */
function begin() {
  const running = new Set<string>()
  const build = { number: 1 }
  const start: StartAssistant = ({ key }) => {
    running.add(key.id)
    const { number } = build
    let fail = (_: Error) => {}
    return {
      answer: async () =>
        key.id === 'slow'
          ? new Promise<Response>((_, reject) => {
              fail = reject
            })
          : new Response(`build ${number}`),
      isSpent: () => build.number !== number,
      end: () => {
        running.delete(key.id)
        fail(new Error('The thread has ended'))
      },
    }
  }
  return { ...serve(start), running, build }
}

test('the assistant that was asked longest ago makes room for another one, and each ends when nobody asks', async () => {
  const { ask, running } = begin()
  const ids = Array.from({ length: atOnce }, (_, index) => `key ${index}`)
  for (const id of ids) await ask(id)
  await ask('key 0')
  await ask('one more')
  expect([...running]).toEqual([...ids.filter((id) => id !== 'key 1'), 'one more'])
  vi.advanceTimersByTime(limits.idleAssistantSeconds * 1000 - 1)
  await ask('key 0')
  vi.advanceTimersByTime(1)
  expect([...running]).toEqual(['key 0'])
})

test('a revoked key ends what it has begun, and whoever waits hears why', async () => {
  const { ask, revoke, running } = begin()
  const waiting = ask('slow')
  await vi.waitFor(() => expect(running.size).toBe(1), 10_000)
  revoke('slow')
  await expect(waiting).rejects.toMatchObject({ status: 401, code: 'UNAUTHENTICATED' })
  expect(running.size).toBe(0)
})

test('a new build answers the next question, and ends nobody who still waits', async () => {
  const { ask, build } = begin()
  const answer = async () => (await ask('key')).text()
  const interrupted = vi.fn()
  expect(await answer()).toBe('build 1')
  ask('slow').catch(interrupted)
  await answer()
  build.number = 2
  ask('slow').catch(interrupted)
  expect(await answer()).toBe('build 2')
  expect(interrupted).not.toHaveBeenCalled()
})

test('a thread that dies after its answer is replaced before the next question', async () => {
  vi.useRealTimers()
  const folder = mkdtempSync(join(tmpdir(), 'assistant-'))
  const file = join(folder, 'program.mjs')
  writeFileSync(
    file,
    `export const openAssistant = () => () => {
      setTimeout(() => { throw new Error('left undone') }, 50)
      return new Response('answer')
    }`,
  )
  const startThread = startInThreads({ program: pathToFileURL(file).href, catalogueFile: '' })
  const started: RunningAssistant[] = []
  const { ask, close } = serve((surroundings) => {
    const assistant = startThread(surroundings)
    started.push(assistant)
    return assistant
  })
  onTestFinished(() => {
    close()
    rmSync(folder, { recursive: true })
  })
  for (const _ of ['first', 'second']) {
    expect(await (await ask('key')).text()).toBe('answer')
    await vi.waitFor(() => expect(started.at(-1)?.isSpent()).toBe(true), 10_000)
  }
})
