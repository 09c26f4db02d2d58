import { subscribeToChanges } from '@/core/records'
import { getAppState } from '@/core/state'

const pauseMs = 2000

/** Joins houses that two devices have written down, and leads what they name to the one that stays. */
export default function lookAfterHouses(): void {
  let timer: ReturnType<typeof setTimeout> | undefined
  const tidy = () => {
    clearTimeout(timer)
    timer = setTimeout(async () => {
      const { userRentalHouses, rentalHouseMergeMap } = getAppState()
      if (userRentalHouses.length < 2 && !rentalHouseMergeMap.length) return
      const { tidyRentalHouses } = await import('@/core/rental-houses')
      tidyRentalHouses()
    }, pauseMs)
  }
  tidy()
  subscribeToChanges((changes, { received }) => {
    if (!received) return
    const hasMerges = getAppState().rentalHouseMergeMap.length > 0
    if (changes.some(({ key }) => key === 'userRentalHouses' || (hasMerges && key === 'projects'))) tidy()
  })
}
