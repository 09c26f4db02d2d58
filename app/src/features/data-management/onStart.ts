import { getRecords, subscribeToRecords } from '@/core/records'
import { whileSyncing } from '@/data/auth'
import { dataProjects } from '@/data/records/dataProjects'

/** Whoever copies no cards has nothing to follow, on no device. */
export default function startDataManagement(): Promise<void> {
  return whileSyncing(async (uid) => {
    let following: Promise<() => void> | null = null
    const look = () => {
      if (!following && getRecords(dataProjects).length)
        following = import('./followTransfers').then(({ followTransfers }) => followTransfers(uid))
    }
    const stopLooking = subscribeToRecords([dataProjects.key], look)
    look()
    return () => {
      stopLooking()
      void following?.then((stop) => stop())
    }
  })
}
