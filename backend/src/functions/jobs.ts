import type { Backend } from '../backend'
import { functions } from './functionFiles'

const firstRun = 60_000
const minute = 60_000

type Fetch = (request: Request) => Response | Promise<Response>

export async function runJob({ keys }: Backend, fetch: Fetch, name: string): Promise<void> {
  try {
    const headers = { authorization: `Bearer ${keys.serviceKey}` }
    const request = new Request(`http://localhost/functions/v1/${name}`, { method: 'POST', headers })
    const response = await fetch(request)
    if (!response.ok) console.error(`The job ${name} failed: ${await response.text()}`)
  } catch (error) {
    console.error(`The job ${name} failed: ${(error as Error).message}`)
  }
}

/** Runs the functions that name an interval, as the scheduler of a hosted installation does. Answers how to stop. */
export function startJobs(backend: Backend, fetch: Fetch) {
  const timers = new Set<NodeJS.Timeout>()
  async function plan(): Promise<void> {
    for (const [name, load] of functions) {
      const { everyMinutes } = await load()
      if (!everyMinutes) continue
      const start = () => void runJob(backend, fetch, name)
      start()
      timers.add(setInterval(start, everyMinutes * minute).unref())
    }
  }
  timers.add(setTimeout(() => void plan(), firstRun).unref())
  return () => {
    for (const timer of timers) clearInterval(timer)
  }
}
