import { useColleagues } from '@/core/collab/useColleagues'
import { useTranslation } from '@/i18n'
import { PersonAvatar } from '@/shared/components'

const mostOffered = 6

interface KnownPeopleProps {
  /** What stands in the field: it narrows the offer. */
  typed: string
  /** Who is in the project already. */
  known: readonly (string | null | undefined)[]
  onChoose: (email: string) => void
}

/** Offers those with whom somebody is connected. A press fills in their address; the role is still to be chosen. */
export function KnownPeople({ typed, known, onChoose }: KnownPeopleProps) {
  const { t } = useTranslation()
  const colleagues = useColleagues() ?? []
  const members = new Set(known.map((email) => email?.toLowerCase()))
  const wanted = typed.trim().toLowerCase()
  const offered = colleagues
    .filter(
      ({ name, email }) =>
        !members.has(email.toLowerCase()) &&
        email.toLowerCase() !== wanted &&
        `${name} ${email}`.toLowerCase().includes(wanted),
    )
    .slice(0, mostOffered)
  if (!offered.length) return null
  return (
    <fieldset className="share-known" aria-label={t('sharing.known', 'People you are connected with')}>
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
