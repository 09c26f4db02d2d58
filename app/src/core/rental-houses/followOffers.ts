import type { Changes } from '@/data/changes'
import { projects } from '@/data/records/projects'
import { rentalHouseMergeMap } from '@/data/records/rentalHouseMergeMap'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { withOfferForNew } from '@/data/rental-quotes'
import type { Project } from '@/types'
import { updateProject } from '../projects'
import { addFollower, getRecords, subscribeToChanges } from '../records'
import { withDirectory } from './useRentalHouses'

function follow(changes: Changes, isAutomatic = false): void {
  for (const { key, id, before, after } of changes) {
    if (key !== projects.key || !before || !(after as Project | undefined)?.parsedRentalQuote) continue
    const houses = withDirectory(getRecords(userRentalHouses), getRecords(rentalHouseMergeMap))
    updateProject(id, (project) => withOfferForNew(before as Project, project, houses), {
      skipHistory: isAutomatic,
    })
  }
}

let isFollowing = false

/**
 * Writes the prices of an offer into rows whose house is chosen later, in the step that chooses it. Colleagues who see no
 * prices can't do so: what they choose is priced here.
 */
export function followOffers(): void {
  if (isFollowing) return
  isFollowing = true
  addFollower({ keys: [projects.key], follow })
  subscribeToChanges((changes, { byColleague }) => {
    if (byColleague) queueMicrotask(() => follow(changes, true))
  })
}
