import { useRef, useState } from 'react'
import { type Coordinates, coordinatesText } from '@/data/location'
import { geocodeAddress } from '@/data/location/services/geocodeAddress'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'

const find = (address: string) => geocodeAddress(address).catch(() => null)

/**
 * Takes the point of a place along to an address that is typed anew: maps, sun and papers go by the point. Where nobody can
 * find the new one, the old point stays, and `isOfOther` says so.
 */
export function usePointOfAddress(location: ShootLocation, place: (point: Coordinates) => Promise<void>) {
  const { address = '', coordinates = '' } = location
  const before = useRef(address)
  const latest = useRef(location)
  latest.current = location
  const [lagging, setLagging] = useState('')
  const key = `${address} ${coordinates}`
  return {
    isOfOther: lagging === key,
    remember: () => {
      before.current = address
    },
    follow: async () => {
      const old = before.current.trim()
      const typed = address.trim()
      // A point without an address is one that somebody has chosen, as in a forest.
      if (!coordinates.trim() || !old || !typed || old === typed) return
      const found = await find(typed)
      // Of a slip that was mended, an exact point stays.
      const known = found && (await find(old))
      const isSame = found && known && coordinatesText(found) === coordinatesText(known)
      const { address: addressNow, coordinates: pointNow } = latest.current
      if (isSame || addressNow !== address || pointNow !== coordinates) return
      if (found) await place(found)
      else setLagging(key)
    },
  }
}
