import { execFileSync } from 'node:child_process'
import { randomBytes } from 'node:crypto'
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { dropFolders, headlessShell, startCardReader } from '../e2e/support/cardReader'
import { type Figure, median } from './support/serve'

const megabyte = 1 << 20

/** Ids of all processes that this one has started, at any depth. */
function listProcesses(): number[] {
  const parents = readdirSync('/proc').flatMap((name) => {
    try {
      const stat = readFileSync(`/proc/${name}/stat`, 'utf8')
      return [[Number(name), Number(stat.slice(stat.lastIndexOf(')')).split(' ')[2])]] as const
    } catch {
      return [] // It has ended meanwhile, or is no process.
    }
  })
  const below = (id: number): number[] =>
    parents.flatMap(([child, parent]) => (parent === id ? [child, ...below(child)] : []))
  return below(process.pid)
}

const sumOf = (read: (id: number) => number) =>
  listProcesses().reduce((sum, id) => {
    try {
      return sum + read(id)
    } catch {
      return sum
    }
  }, 0)

/** In seconds. */
const processorTime = () =>
  sumOf((id) => {
    const stat = readFileSync(`/proc/${id}/stat`, 'utf8')
    const [user, system] = stat.slice(stat.lastIndexOf(')')).split(' ').slice(12, 14).map(Number)
    return ((user ?? 0) + (system ?? 0)) / 100
  })

/** In megabytes. */
const memory = () =>
  sumOf((id) => Number(/^Pss:\s+(\d+)/m.exec(readFileSync(`/proc/${id}/smaps_rollup`, 'utf8'))?.[1]) / 1024)

/** What other programs need for the same, in seconds: copying, both hashes of the card, and one of the copy. */
function timeTools(card: string, copy: string): number {
  const script = `TIMEFORMAT='%U %S'; time { cp -r "$0" "$1"; { xxhsum -H64 "$0"/* "$1"/*; sha256sum "$0"/*; } > /dev/null; } 2>&1`
  const output = execFileSync('bash', ['-c', `{ ${script}; } 2>&1`, card, copy], { encoding: 'utf8' })
  const [user = 0, system = 0] = output.trim().split('\n').at(-1)?.split(' ').map(Number) ?? []
  return user + system
}

/** Copying two clips and many small files, beside what other programs need for it. */
export async function run(): Promise<Figure[]> {
  if (!headlessShell || process.platform !== 'linux') {
    console.warn('  SKIPPED: copying is measured on Linux, with Chromium’s headless shell')
    return []
  }
  const reader = await startCardReader()
  let count = 0

  async function plugIn(page: Page, card: string, driveCount: number) {
    const id = `copy-${++count}`
    const drives = Array.from({ length: driveCount }, (_, index) => reader.plug(`${id}-${index}`))
    await dropFolders(page, [card, ...drives])
    return id
  }

  async function copy(page: Page, card: string, driveCount: number) {
    const id = await plugIn(page, card, driveCount)
    const timeBefore = processorTime()
    const memoryBefore = memory()
    let most = memoryBefore
    const watch = setInterval(() => {
      most = Math.max(most, memory())
    }, 250)
    const measured = await page.evaluate(async (name) => {
      const pauses = window.watchPauses()
      const start = performance.now()
      await window.tools.copy(name, ['Card'])
      const { status } = await window.tools.ended(name)
      return { status, duration: performance.now() - start, pause: pauses.stop() }
    }, id)
    clearInterval(watch)
    if (measured.status !== 'completed') throw new Error(`The copy ended as ${measured.status}`)
    return { ...measured, time: processorTime() - timeBefore, memory: most - memoryBefore }
  }

  async function copyInTurn(page: Page, card: string) {
    await plugIn(page, card, 1)
    return page.evaluate(async () => {
      const start = performance.now()
      await window.tools.copyInTurn()
      return performance.now() - start
    })
  }

  function fillSmall(name: string, files: number) {
    const card = reader.plug(name)
    mkdirSync(join(card, 'Meta'))
    for (let index = 0; index < files; index++)
      writeFileSync(join(card, 'Meta', `${index}.xml`), randomBytes(10_000))
    return card
  }

  try {
    const page = await reader.openPage()
    const clips = reader.plug('Clips')
    for (const name of ['one.mov', 'two.mov']) writeFileSync(join(clips, name), randomBytes(512 * megabyte))
    const small = fillSmall('Small', 2000)

    await copy(page, clips, 1) // The first one also loads the worker.
    const tools = median([1, 2, 3].map((round) => timeTools(clips, reader.pathOf(`tools-${round}`))))
    const one = await copy(page, clips, 1)
    const two = await copy(page, clips, 2)
    const most = await copy(page, fillSmall('Smallest', 20_000), 1)
    const shares: number[] = []
    // Last, as it works in the page itself, which then tidies up while other copies are measured.
    for (let round = 0; round < 3; round++) {
      const inTurn = await copyInTurn(page, small)
      shares.push((await copy(page, small, 1)).duration / inTurn)
    }
    return [
      {
        name: 'two files of 512 MB, of what cp, xxhsum and sha256sum need',
        value: one.time / tools,
        unit: 'x',
        target: 3.5,
      },
      { name: 'to two drives, of what one needs', value: two.time / one.time, unit: 'x', target: 1.7 },
      { name: 'memory meanwhile', value: Math.max(one.memory, two.memory), unit: 'MB', target: 150 },
      {
        name: '2,000 files of 10 kB, of what one after another takes',
        value: median(shares),
        unit: 'x',
        target: 0.5,
      },
      { name: 'memory for 20,000 files', value: most.memory, unit: 'MB', target: 150 },
      {
        name: 'copying blocks the page',
        value: Math.max(one.pause, two.pause, most.pause),
        unit: 'ms',
        target: 50,
      },
    ]
  } finally {
    await reader.stop()
  }
}
