import { type KeyboardEvent, memo, type Ref, useMemo } from 'react'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { GroupHeader } from '@/shared/components'
import { GroupedList, type GroupedListHandle } from '@/shared/components/GroupedList'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { ContactRow } from './ContactRow'
import type { ContactGroup } from './findContacts'

interface ContactListProps {
  groups: readonly ContactGroup[]
  currentId: string | undefined
  selectedIds: ReadonlySet<string>
  onOpen: (id: string, options: { byKey: boolean }) => void
  onSelect: (id: string, event: { shiftKey: boolean }) => void
  ref?: Ref<GroupedListHandle>
}

const renderRow = (contact: Contact) => <ContactRow contact={contact} />

/** Drawn again only when it shows something else: typing goes on above it. */
export const ContactList = memo(function ContactList({
  groups,
  currentId,
  selectedIds,
  onOpen,
  onSelect,
  ref,
}: ContactListProps) {
  const { t } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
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
  const handleKey = (event: KeyboardEvent, { id }: Contact) => {
    if (event.key === 'Enter') onOpen(id, { byKey: true })
    else if (event.key === ' ') onSelect(id, event)
    else return
    event.preventDefault()
  }
  return (
    <GroupedList
      ref={ref}
      label={t('contacts.title', 'Contacts')}
      groups={sections}
      renderRow={renderRow}
      onRowKeyDown={handleKey}
      isExact
      // What a search finds changes with each key; rows out of sight would only hold it up.
      drawnWhole={0}
      rowHeight={isPhone ? 66 : isTouch ? 52 : 34}
      headerHeight={isTouch ? 44 : 34}
      selectedIds={selectedIds}
      rowClassName={({ id }) => (id === currentId ? 'is-current' : undefined)}
    />
  )
})
