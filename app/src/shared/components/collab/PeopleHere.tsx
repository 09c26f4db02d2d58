import { Users } from 'lucide-react'
import { mergeMembersWithPresence } from '@/data/collab/presence/mergeMembersWithPresence'
import { useTranslation } from '@/i18n'
import { useJoinedRoom, usePresentPages } from '@/shared/hooks/collab/useProjectRoom'
import { Popover } from '../Popover'
import { PresenceAvatars } from './PresenceAvatars'

/** Who else has the project open; where there is little room their number, which opens to their names. */
export function PeopleHere({ isCompact = false }: { isCompact?: boolean }) {
  const { t } = useTranslation()
  const room = useJoinedRoom()
  const pages = usePresentPages(room)
  if (!room) return null
  const people = mergeMembersWithPresence({
    memberUids: [...room.members.keys()],
    // Whoever has two pages open is there when one of them is in use.
    presenceList: pages.toSorted((a, b) => a.status.localeCompare(b.status)),
    memberProfiles: room.members,
  }).filter(({ uid, status }) => uid !== room.uid && status !== 'offline')
  if (!people.length) return null
  const avatars = <PresenceAvatars presenceList={people} t={t} currentUserUid={room.uid} />
  if (!isCompact) return avatars
  const label = t('presence.label', 'Active collaborators')
  return (
    <Popover
      label={label}
      align="end"
      trigger={
        <button
          type="button"
          className="ui-button ghost people-here"
          aria-label={`${label}: ${people.length}`}
        >
          <Users />
          {people.length}
        </button>
      }
    >
      {people.map(({ uid, displayName, email }) => (
        <p key={uid}>{displayName || email || t('presence.unknown', 'Someone')}</p>
      ))}
    </Popover>
  )
}
