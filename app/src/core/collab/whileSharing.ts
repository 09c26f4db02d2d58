import { getOwnerUid, subscribeToOwner } from '@/data/auth'
import { sharedProjects } from '@/data/records/sharedProjects'
import { getRecords, subscribeToRecords } from '../records'

/** Begins for each person who signs in and shares projects, and ends what it answered once that is over. */
export function whileSharing(begin: (uid: string) => Promise<() => void>): void {
  let followed: string | null = null
  let stop: Promise<() => void> | null = null
  const look = () => {
    const uid = getRecords(sharedProjects).length ? getOwnerUid() : null
    if (uid === followed) return
    followed = uid
    void stop?.then((end) => end())
    stop = uid ? begin(uid) : null
  }
  subscribeToOwner(look)
  subscribeToRecords([sharedProjects.key], look)
  look()
}
