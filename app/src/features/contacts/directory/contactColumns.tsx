import { createContext, useContext } from 'react'
import { updateContact } from '@/core/contacts'
import { allRolesOf, isCompany, phonesOf } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { Badge, Face } from '@/shared/components'
import { departmentColor } from '@/shared/components/departmentColor'
import { FavoriteStar } from '@/shared/components/FavoriteStar'
import { FittingTexts } from '@/shared/components/FittingTexts'
import type { ListColumn } from '@/shared/components/ListPage'
import { ReachLinks } from '@/shared/components/ReachLinks'

/** Contacts that are probably somebody else in the list as well. */
export const LikelyDoublesContext = createContext<ReadonlySet<string>>(new Set())

/** Who, what they do and how to reach them. */
export const contactColumns: readonly ListColumn<Contact>[] = [
  { id: 'star', width: 18, cell: (contact) => <ContactStar contact={contact} /> },
  {
    id: 'face',
    width: 24,
    onPhone: 'start',
    cell: (contact) => <Face name={contact.name} src={contact.photoUrl} color={departmentColor(contact)} />,
  },
  { id: 'name', onPhone: 'name', cell: ({ name }) => name },
  { id: 'role', onPhone: 'detail', cell: (contact) => <Role contact={contact} /> },
  { id: 'phone', width: 118, cell: (contact) => phonesOf(contact)[0] },
  { id: 'city', width: 86, from: 560, cell: ({ city }) => city },
  {
    id: 'reach',
    onPhone: 'side',
    isPhoneOnly: true,
    cell: (contact) => <ReachLinks name={contact.name} phone={phonesOf(contact)[0]} />,
  },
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
  const roles = allRolesOf(contact)
  return (
    <>
      {!isCompany(contact) &&
        (roles.length ? (
          <FittingTexts texts={roles} />
        ) : (
          <span className="muted clip">{t('contacts.noRole', 'Role not set')}</span>
        ))}
      {isLikelyDouble && <Badge tone="warning">{t('contacts.duplicate', 'Duplicate?')}</Badge>}
    </>
  )
}
