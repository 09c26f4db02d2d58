import { MessageSquare, Phone } from 'lucide-react'
import { createContext, useContext } from 'react'
import { updateContact } from '@/core/contacts'
import { phonesOf, shownRole } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { Badge, Face } from '@/shared/components'
import { FavoriteStar } from '@/shared/components/FavoriteStar'
import type { ListColumn } from '@/shared/components/ListPage'
import { personColor } from '../personColor'

/** Contacts that are probably somebody else in the list as well. */
export const LikelyDoublesContext = createContext<ReadonlySet<string>>(new Set())

/** Who, what they do and how to reach them. */
export const contactColumns: readonly ListColumn<Contact>[] = [
  { id: 'star', width: 18, cell: (contact) => <ContactStar contact={contact} /> },
  {
    id: 'face',
    width: 24,
    onPhone: 'start',
    cell: (contact) => <Face name={contact.name} src={contact.photoUrl} color={personColor(contact)} />,
  },
  { id: 'name', onPhone: 'name', cell: ({ name }) => name },
  { id: 'role', onPhone: 'detail', cell: (contact) => <Role contact={contact} /> },
  { id: 'phone', width: 118, cell: (contact) => phonesOf(contact)[0] },
  { id: 'city', width: 86, from: 560, cell: ({ city }) => city },
  { id: 'reach', onPhone: 'side', isPhoneOnly: true, cell: (contact) => <Reach contact={contact} /> },
]

export function ContactStar({ contact }: { contact: Contact }) {
  const { t } = useTranslation()
  return (
    <FavoriteStar
      value={contact.name}
      resolveId={() => contact.id}
      isFavorite={(key) => key === contact.id && contact.isFavorite === true}
      onToggle={() => updateContact(contact.id, { isFavorite: !contact.isFavorite })}
      t={t}
      tabIndex={-1}
    />
  )
}

function Role({ contact }: { contact: Contact }) {
  const { t } = useTranslation()
  const isLikelyDouble = useContext(LikelyDoublesContext).has(contact.id)
  const text = shownRole(contact) || contact.company
  return (
    <>
      {text && <span className="clip">{text}</span>}
      {isLikelyDouble && <Badge tone="warning">{t('contacts.duplicate', 'Duplicate?')}</Badge>}
    </>
  )
}

function Reach({ contact: { name, ...contact } }: { contact: Contact }) {
  const { t } = useTranslation()
  const [phone] = phonesOf(contact)
  return phone ? (
    <>
      <a
        href={`sms:${phone}`}
        tabIndex={-1}
        aria-label={t('contacts.messageTo', 'Message to {name}', { name })}
      >
        <MessageSquare />
      </a>
      <a href={`tel:${phone}`} tabIndex={-1} aria-label={t('contacts.callName', 'Call {name}', { name })}>
        <Phone />
      </a>
    </>
  ) : null
}
