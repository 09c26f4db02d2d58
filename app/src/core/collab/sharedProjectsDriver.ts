import { waitForLead } from '@/data/sync/listeners/waitForLead'
import type { createSharedProjects } from './createSharedProjects'

type Driver = ReturnType<typeof createSharedProjects>

let driver: Driver | null = null

/** One tab of a browser sends and fetches. Null takes it away again. */
export function installSharedProjects(next: Driver | null): void {
  driver = next
}

async function findDriver(): Promise<Driver> {
  const found = await waitForLead(() => driver)
  if (!found) throw new TypeError('Sync does not run in this tab')
  return found
}

/** From now on others can join the project. Needs the network. */
export const shareProject = async (projectId: string): Promise<void> => (await findDriver()).share(projectId)

/** Ends it for everybody else. What they did until now stays. */
export const stopSharing = async (projectId: string): Promise<void> =>
  (await findDriver()).stopSharing(projectId)

/** After something that changes what the server lists for this person, such as an accepted invitation. */
export const refreshSharedProjects = async (): Promise<void> => (await findDriver()).refresh()
