import { useEffect, useState } from 'react'
import { type GearClashes, noClashes, readGearClashes } from '@/core/owned-gear/clashes'
import { subscribeToRecords } from '@/core/records'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { isEqual } from '@/shared/utils/difference'

/** The pause after an edit, in milliseconds, before clashes are looked for: typing must not wait for it. */
const lookAfter = 500

/** Which own gear of a project is booked twice, by the id of the item, also once an edit has changed it. */
export function useGearClashes(projectId: string): GearClashes {
  const [clashes, setClashes] = useState(noClashes)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const look = () =>
      setClashes((known) => {
        const found = readGearClashes(projectId)
        return isEqual([...known], [...found]) ? known : found
      })
    const lookLater = () => {
      clearTimeout(timer)
      timer = setTimeout(look, lookAfter)
    }
    lookLater()
    const stop = subscribeToRecords([projects.key, rentalTransactions.key, ownedGear.key], lookLater)
    return () => {
      clearTimeout(timer)
      stop()
    }
  }, [projectId])
  return clashes
}
