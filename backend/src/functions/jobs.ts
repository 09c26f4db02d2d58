import type { Backend } from '../backend'
import { functions } from './functionFiles'

const firstRun = 60_000
const minute = 60_000

/** Runs the functions that name an interval, as the scheduler of a hosted installation does. Answers how to stop. */
export function startJobs({ keys }: Backend, fetch: (request: Request) => Response | Promise<Response>) {
  const timers = new Set<NodeJS.Timeout>()
  async function run(name: string): Promise<void> {
    const headers = { authorization: `Bearer ${keys.serviceKey}` }
    const request = new Request(`http://localhost/functions/v1/${name}`, { method: 'POST', headers })
    const response = await fetch(request)
    if (!response.ok) console.error(`The job ${name} failed: ${await response.text()}`)
  }
  async function plan(): Promise<void> {
    for (const [name, load] of functions) {
      const { everyMinutes } = await load()
      if (!everyMinutes) continue
      const start = () =>
        void run(name).catch((error: Error) => console.error(`The job ${name} failed: ${error.message}`))
      start()
      timers.add(setInterval(start, everyMinutes * minute).unref())
    }
  }
  timers.add(setTimeout(() => void plan(), firstRun).unref())
  return () => {
    for (const timer of timers) clearInterval(timer)
  }
}
