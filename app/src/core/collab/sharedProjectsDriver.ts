import { eventBus } from '@/shared/services/eventBus'
import type { createSharedProjects } from './createSharedProjects'

type Driver = ReturnType<typeof createSharedProjects>

const longestWaitMs = 15_000

let driver: Driver | null = null
const waiting = new Set<(driver: Driver) => void>()

/** One tab of a browser sends and fetches. Null takes it away again. */
export function installSharedProjects(next: Driver | null): void {
  driver = next
  if (!next) return
  for (const start of waiting) start(next)
  waiting.clear()
}

/** A tab that needs it takes over from the others, which takes a moment. */
function findDriver(): Promise<Driver> {
  if (driver) return Promise.resolve(driver)
  return new Promise((resolve, reject) => {
    waiting.add(resolve)
    eventBus.publish('sync:lead-needed')
    setTimeout(() => {
      if (waiting.delete(resolve)) reject(new TypeError('Sync does not run in this tab'))
    }, longestWaitMs)
  })
}

/** From now on others can join the project. Needs the network. */
export const shareProject = async (projectId: string): Promise<void> => (await findDriver()).share(projectId)

/** Ends it for everybody else. What they did until now stays. */
export const stopSharing = async (projectId: string): Promise<void> =>
  (await findDriver()).stopSharing(projectId)

/** After something that changes what the server lists for this person, such as an accepted invitation. */
export const refreshSharedProjects = async (): Promise<void> => (await findDriver()).refresh()
