import { memo, useMemo } from 'react'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { GroupHeader } from '@/shared/components'
import { EntryList, type EntryListProps } from '@/shared/components/ListPage/EntryList'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { ContactRow } from './ContactRow'
import type { ContactGroup } from './findContacts'

interface ContactListProps extends EntryListProps {
  groups: readonly ContactGroup[]
}

const renderRow = (contact: Contact) => <ContactRow contact={contact} />

/** Drawn again only when it shows something else: typing goes on above it. */
export const ContactList = memo(function ContactList({ groups, ...list }: ContactListProps) {
  const { t } = useTranslation()
  const isTouch = useMediaQuery('(pointer: coarse)')
  const sections = useMemo(
    () =>
      groups.map(({ id, title, contacts: rows }) => ({
        id,
        header: title !== undefined && <GroupHeader name={title} count={rows.length} />,
        rows,
      })),
    [groups],
  )
  return (
    <EntryList
      {...list}
      label={t('contacts.title', 'Contacts')}
      groups={sections}
      renderRow={renderRow}
      phoneRowHeight={66}
      headerHeight={isTouch ? 44 : 34}
    />
  )
})
