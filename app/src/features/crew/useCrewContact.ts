import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import { addContact, useAddressBook } from '@/core/contacts'
import { roleToDepartment } from '@/data/collab'
import { contactsOfCrew, withReach } from '@/data/contacts'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { CrewMember } from '@/types'

/** Leads to somebody's contact; who has none yet gets one. */
export function useCrewContact(member: CrewMember, onLinked: (contactId: string) => void) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const book = useAddressBook()
  const contactOf = useMemo(() => contactsOfCrew(book), [book])
  const known = contactOf(member)
  const linked = book.find(member.contactId)
  // Its address book knows more of this person, such as allergies: that link stays.
  const isLinkedByColleague = Boolean(member.contactId) && !linked
  const contact = isLinkedByColleague ? known : linked
  const name = member.name?.trim() ?? ''
  const open = () => void navigate(`/contacts?focus=contact:${encodeURIComponent(contact?.id ?? '')}`)
  const add = () => {
    const { role = '', phone = '', email = '' } = member
    const { id } =
      known ??
      addContact({
        name,
        type: 'person',
        ...withReach([email], [phone]),
        ...(role && { role, defaultRole: role, roles: [role] }),
        department: roleToDepartment(role) ?? '',
      })
    if (!isLinkedByColleague) onLinked(id)
    showToast({
      type: 'success',
      message: t('project.crew.contactAdded', '{name} is in your contacts now', { name }),
    })
  }
  return { contact, open, add: name ? add : undefined }
}
