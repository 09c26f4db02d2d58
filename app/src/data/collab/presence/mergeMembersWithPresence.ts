/*
 * Builds the list of people from three sources: the member uids give the order, the presence list
 * the status, and the profiles the name, email and picture.
 */
import type { PresenceStatus } from './createActivityTracker'

export interface PresenceEntry {
  uid: string
  displayName: string
  email: string
  photoURL: string
  status: PresenceStatus
}

interface MemberProfile {
  displayName?: string | null
  email?: string | null
  photoURL?: string | null
}

interface Members {
  memberUids?: readonly string[]
  presenceList: readonly Pick<PresenceEntry, 'uid' | 'status'>[]
  memberProfiles: ReadonlyMap<string, MemberProfile>
}

/** Everybody who plans the project, and whether they are there. Names and pictures come from the members alone. */
export function mergeMembersWithPresence({
  memberUids,
  presenceList,
  memberProfiles,
}: Members): PresenceEntry[] {
  const describe = (uid: string, status: PresenceStatus): PresenceEntry => {
    const { displayName, email, photoURL } = memberProfiles.get(uid) ?? {}
    return { uid, displayName: displayName ?? '', email: email ?? '', photoURL: photoURL ?? '', status }
  }
  // Without member uids the list is whoever is present. With them, others are left out: members a
  // and b, with b and c present, give a as 'offline' and b with the status reported.
  if (!memberUids?.length) return presenceList.map(({ uid, status }) => describe(uid, status))
  const statuses = new Map(presenceList.map(({ uid, status }) => [uid, status]))
  return memberUids.map((uid) => describe(uid, statuses.get(uid) ?? 'offline'))
}
