import type { Page } from '@playwright/test'

interface TraceEvent {
  name: string
  pid: number
  tid: number
  ts: number
  /** Microseconds that passed. */
  dur?: number
  /** Those in which the thread itself worked. On virtual machines this clock can jump, and tell more than passed. */
  tdur?: number
  args?: { name?: string }
}

/** After a page has rested, the browser gives back memory, whatever goes on by then. */
const housekeeping = 'V8.GCFinalizeMCReduceMemory'

const ownTime = ({ tdur = 0, dur = 0 }: TraceEvent) => Math.min(tdur, dur)

/** The longest task of the page while something goes on, in milliseconds of its own work. */
export async function longestTask(page: Page, act: () => Promise<unknown>): Promise<number> {
  const browser = page.context().browser()
  if (!browser) throw new Error('Only a browser of its own can be watched')
  await browser.startTracing(page, {
    categories: ['toplevel', 'v8', 'disabled-by-default-devtools.timeline'],
  })
  await act()
  const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: TraceEvent[] }
  const threadOf = ({ pid, tid }: TraceEvent) => `${pid} ${tid}`
  const pages = new Set(
    traceEvents
      .filter(({ name, args }) => name === 'thread_name' && args?.name === 'CrRendererMain')
      .map(threadOf),
  )
  const tasks = traceEvents.filter((event) => event.name.endsWith('RunTask') && pages.has(threadOf(event)))
  if (!tasks.length) throw new Error('The trace shows no tasks')
  const tidied = traceEvents.filter(({ name }) => name === housekeeping)
  const workOf = (task: TraceEvent) =>
    tidied
      .filter((event) => threadOf(event) === threadOf(task))
      .filter(({ ts }) => ts >= task.ts && ts < task.ts + (task.dur ?? 0))
      .reduce((rest, event) => rest - ownTime(event), ownTime(task))
  return tasks.reduce((longest, task) => Math.max(longest, workOf(task)), 0) / 1000
}
