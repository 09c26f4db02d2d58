import { mergeMembersWithPresence, type PresenceEntry } from '@/data/collab/presence/mergeMembersWithPresence'
import { useTranslation } from '@/i18n'
import { useJoinedRoom, usePresentPages } from '@/shared/hooks/collab/useProjectRoom'
import { PersonAvatar } from '../PersonAvatar'
import { Popover } from '../Popover'
import { PresenceAvatars } from './PresenceAvatars'
import './PeopleHere.css'

/** Who else has the project open; where there is little room one of them and their number, which opens to their names. */
export function PeopleHere({ isCompact = false }: { isCompact?: boolean }) {
  const { t } = useTranslation()
  const room = useJoinedRoom()
  const pages = usePresentPages(room)
  if (!room) return null
  // Their names come a moment later than they do: nobody stands there as "Someone" until then.
  const people = mergeMembersWithPresence({
    memberUids: [...room.members.keys()],
    // Whoever has two pages open is there when one of them is in use.
    presenceList: pages.toSorted((a, b) => a.status.localeCompare(b.status)),
    memberProfiles: room.members,
  }).filter(({ uid, status }) => uid !== room.uid && status !== 'offline' && room.members.has(uid))
  const [first] = people
  if (!first) return null
  const avatars = <PresenceAvatars presenceList={people} t={t} currentUserUid={room.uid} />
  if (!isCompact) return avatars
  const label = t('presence.label', 'Active collaborators')
  const nameOf = ({ displayName, email }: PresenceEntry) =>
    displayName || email || t('presence.unknown', 'Someone')
  return (
    <Popover
      label={label}
      align="end"
      trigger={
        <button
          type="button"
          className="ui-button quiet people-here"
          aria-label={`${label}: ${people.length}`}
        >
          <PersonAvatar uid={first.uid} name={nameOf(first)} photoURL={first.photoURL} />
          {people.length > 1 && <b>{people.length}</b>}
        </button>
      }
    >
      {people.map((person) => (
        <p key={person.uid}>{nameOf(person)}</p>
      ))}
    </Popover>
  )
}
