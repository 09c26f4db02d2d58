import { eventBus } from '@/shared/services/eventBus'
import { pause } from '@/shared/utils/pause'

const longestWaitMs = 15_000
const pauseMs = 100

/**
 * Waits for what only the window that syncs has, and takes over the lead for it. Answers null where that does not work,
 * as without a network or an account.
 */
export async function waitForLead<T>(find: () => T | null): Promise<T | null> {
  let askAt = 0
  for (let waited = 0; !find() && waited < longestWaitMs; waited += pauseMs) {
    if (waited >= askAt) {
      eventBus.publish('sync:lead-needed')
      // A page that has just loaded does not hear it yet. Asked more often, a window that sleeps would keep the lead.
      askAt += askAt ? 4000 : 1000
    }
    await pause(pauseMs)
  }
  return find()
}
