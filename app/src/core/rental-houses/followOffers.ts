import { projects } from '@/data/records/projects'
import { rentalHouseMergeMap } from '@/data/records/rentalHouseMergeMap'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { withOfferForNew } from '@/data/rental-quotes'
import type { Project } from '@/types'
import { updateProject } from '../projects'
import { addFollower, getRecords } from '../records'
import { withDirectory } from './useRentalHouses'

let isFollowing = false

/** Writes the prices of an offer into rows whose house is chosen later, in the step that chooses it. */
export function followOffers(): void {
  if (isFollowing) return
  isFollowing = true
  addFollower({
    keys: [projects.key],
    follow(changes) {
      for (const { id, before, after } of changes) {
        if (!before || !(after as Project | undefined)?.parsedRentalQuote) continue
        const houses = withDirectory(getRecords(userRentalHouses), getRecords(rentalHouseMergeMap))
        updateProject(id, (project) => withOfferForNew(before as Project, project, houses))
      }
    },
  })
}
