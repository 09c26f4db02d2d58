import { useColleagues } from '@/core/collab/useColleagues'
import { useAddressBook } from '@/core/contacts'
import { useProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { PersonAvatar } from '@/shared/components'

const mostOffered = 6

interface KnownPeopleProps {
  projectId: string
  /** What stands in the field: it narrows the offer. */
  typed: string
  /** Who is in the project already. */
  known: readonly (string | null | undefined)[]
  onChoose: (email: string) => void
}

/** Whom the crew list of a project names with an address. */
function useCrewAddresses(projectId: string) {
  const { crew = [], temporaryCrew = [] } = useProject(projectId) ?? {}
  const contacts = useAddressBook()
  return [...crew, ...temporaryCrew].flatMap((member) => {
    const contact = contacts.find(member.contactId)
    const email = member.email?.trim() || contact?.email
    return email && !member.ownLabour
      ? { uid: member.id, name: contact?.name || member.name || email, email, photoURL: null }
      : []
  })
}

/** Offers the crew, and those with whom somebody is connected. A press fills in their address; the role is still to be chosen. */
export function KnownPeople({ projectId, typed, known, onChoose }: KnownPeopleProps) {
  const { t } = useTranslation()
  const colleagues = useColleagues() ?? []
  const crew = useCrewAddresses(projectId)
  // Somebody of both stands there once.
  const people = new Map([...crew, ...colleagues].map((person) => [person.email.toLowerCase(), person]))
  const members = new Set(known.map((email) => email?.toLowerCase()))
  const wanted = typed.trim().toLowerCase()
  const offered = [...people.values()]
    .filter(
      ({ name, email }) =>
        !members.has(email.toLowerCase()) &&
        email.toLowerCase() !== wanted &&
        `${name} ${email}`.toLowerCase().includes(wanted),
    )
    .slice(0, mostOffered)
  if (!offered.length) return null
  return (
    <fieldset className="share-known" aria-label={t('sharing.known', 'People you know')}>
      {offered.map(({ uid, name, email, photoURL }) => (
        <button
          key={uid}
          type="button"
          className="ui-button sm"
          title={email}
          onClick={() => onChoose(email)}
        >
          <PersonAvatar uid={uid} name={name} photoURL={photoURL} />
          <span className="clip">{name}</span>
        </button>
      ))}
    </fieldset>
  )
}
