import type { PresenceEntry } from '@/data/collab/presence/mergeMembersWithPresence'
import type { Translate } from '@/i18n'
import { PersonAvatar } from '../PersonAvatar'
import './PresenceAvatars.css'

interface PresenceAvatarsProps {
  presenceList: readonly PresenceEntry[]
  t: Translate
  currentUserUid: string | undefined
}

const mostAvatars = 4

/** Who else is here, one picture for each person. */
export function PresenceAvatars({ presenceList, t, currentUserUid }: PresenceAvatarsProps) {
  const people = presenceList.filter(
    ({ uid }, position) =>
      uid && uid !== currentUserUid && presenceList.findIndex((other) => other.uid === uid) === position,
  )
  if (!people.length) return null
  const nameOf = ({ displayName, email }: PresenceEntry) =>
    displayName || email || t('presence.unknown', 'Someone')
  const statusNames = {
    online: t('presence.online', 'online'),
    away: t('presence.away', 'away'),
    offline: t('presence.offline', 'offline'),
  }
  const rest = people.slice(mostAvatars)
  return (
    <ul className="presence" aria-label={t('presence.label', 'Active collaborators')}>
      {people.slice(0, mostAvatars).map((person) => {
        const status = person.status || 'online'
        const label = `${nameOf(person)} — ${statusNames[status]}`
        return (
          <li key={person.uid} className={`is-${status}`} title={label}>
            <PersonAvatar uid={person.uid} name={nameOf(person)} photoURL={person.photoURL} />
            <span className="sr-only">{label}</span>
          </li>
        )
      })}
      {rest.length > 0 && (
        <li className="more" title={rest.map(nameOf).join(', ')}>
          +{rest.length}
          <span className="sr-only"> {rest.map(nameOf).join(', ')}</span>
        </li>
      )}
    </ul>
  )
}
