import { useEffect, useState } from 'react'
import {
  type GearClashes,
  type GearShortages,
  noClashes,
  noShortages,
  readGearClashes,
  readGearShortages,
} from '@/core/owned-gear/clashes'
import { subscribeToRecords } from '@/core/records'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { isEqual } from '@/shared/utils/difference'

interface OwnGearTrouble {
  clashes: GearClashes
  shortages: GearShortages
}

/** The pause after an edit, in milliseconds, before clashes are looked for: typing must not wait for it. */
const lookAfter = 500

const keep = <Found extends ReadonlyMap<string, unknown>>(known: Found, found: Found): Found =>
  isEqual([...known], [...found]) ? known : found

/** Which own gear of a project is booked twice or can't go out, by the id of the item, also once an edit has changed it. */
export function useGearClashes(projectId: string): OwnGearTrouble {
  const [clashes, setClashes] = useState(noClashes)
  const [shortages, setShortages] = useState(noShortages)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const look = () => {
      setClashes((known) => keep(known, readGearClashes(projectId)))
      setShortages((known) => keep(known, readGearShortages(projectId)))
    }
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
  return { clashes, shortages }
}
