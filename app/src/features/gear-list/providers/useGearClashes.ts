import { useEffect, useState } from 'react'
import { getRecords, subscribeToRecords } from '@/core/records'
import { findGearBookedTwice, takenGear } from '@/data/calendar'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { rentalsAhead } from '@/data/rental'
import { toIsoDay } from '@/shared/utils/dates'
import { isEqual } from '@/shared/utils/difference'

/** Own gear of a project that others want on the same days. */
export interface GearClash {
  /** The names of projects and sub-rentals that want the same units. */
  others: string[]
  /** Days on which the gear is wanted twice, counted since 1970. */
  days: readonly number[]
}

export type GearClashes = ReadonlyMap<string, GearClash>

const none: GearClashes = new Map()

function readClashes(projectId: string): GearClashes {
  const all = getRecords(projects)
  const project = all.find(({ id }) => id === projectId)
  const wanted = new Set(project && takenGear(project).map(({ id }) => id))
  if (!wanted.size) return none
  const today = toIsoDay()
  const rentals = rentalsAhead(getRecords(rentalTransactions), today)
  const names = new Map([
    ...all.map(({ id, name }) => [id, name] as const),
    ...rentals.map(({ id, renter_name, name = '' }) => [id, renter_name || name] as const),
  ])
  const clashes = new Map<string, GearClash>()
  const items = getRecords(ownedGear).filter(({ id }) => wanted.has(id))
  for (const { subjectId, projectIds, days } of findGearBookedTwice(all, items, rentals)) {
    if (!projectIds.includes(projectId)) continue
    const others = projectIds.flatMap((id) => (id === projectId ? [] : names.get(id) || []))
    const known = clashes.get(subjectId)
    clashes.set(subjectId, {
      others: [...new Set([...(known?.others ?? []), ...others])],
      days: [...(known?.days ?? []), ...days].sort((a, b) => a - b),
    })
  }
  return clashes
}

/** The pause after an edit, in milliseconds, before clashes are looked for: typing must not wait for it. */
const lookAfter = 500

/** Which own gear of a project is booked twice, by the id of the item. */
export function useGearClashes(projectId: string): GearClashes {
  const [clashes, setClashes] = useState(none)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const look = () =>
      setClashes((known) => {
        const found = readClashes(projectId)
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
