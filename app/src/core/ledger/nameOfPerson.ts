import { actingUid, getAuthState, getCurrentUid } from '@/data/auth'
import { localUid } from '@/shared/utils/localUid'
import { ownPerson } from '../companies'

/** How the books name whoever made an entry. Nobody else than oneself has a name here: others are known by their id. */
export function nameOfPerson(uid: string | null | undefined): string {
  if (!uid) return ''
  // Entries from before somebody signed in are their own.
  const isOwn = [actingUid(), getCurrentUid(), localUid].includes(uid)
  const { user } = getAuthState()
  return isOwn ? ownPerson().name || user?.displayName || user?.email || '' : uid
}
