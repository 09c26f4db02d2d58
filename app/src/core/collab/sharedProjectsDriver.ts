import { waitForLead } from '@/data/sync/listeners/waitForLead'
import type { createSharedProjects } from './createSharedProjects'

type Driver = ReturnType<typeof createSharedProjects>

let driver: Driver | null = null

/** Puts in place what sends and fetches shared projects, in the one tab that does; null takes it away again. */
export function installSharedProjects(next: Driver | null): void {
  driver = next
}

async function findDriver(): Promise<Driver> {
  const found = await waitForLead(() => driver)
  if (!found) throw new TypeError('Sync does not run in this tab')
  return found
}

/** Lets others join the project from now on. Needs the network. */
export const shareProject = async (projectId: string): Promise<void> => (await findDriver()).share(projectId)

/** Ends sharing for everybody else. What they did until now stays. */
export const stopSharing = async (projectId: string): Promise<void> =>
  (await findDriver()).stopSharing(projectId)

/** Asks the server for this person's projects, after something that changes them, such as an accepted invitation. */
export const refreshSharedProjects = async (): Promise<void> => (await findDriver()).refresh()
