import { useNavigate } from 'react-router'
import { addContact, useContact } from '@/core/contacts'
import { roleToDepartment } from '@/data/collab'
import { withReach } from '@/data/contacts'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { CrewMember } from '@/types'

/** Leads to somebody's contact; who has none yet gets one. */
export function useCrewContact(member: CrewMember, onLinked: (contactId: string) => void) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const contact = useContact(member.contactId)
  const name = member.name?.trim() ?? ''
  const open = () => void navigate(`/contacts?focus=contact:${encodeURIComponent(contact?.id ?? '')}`)
  const add = () => {
    const { role = '', phone = '', email = '' } = member
    const { id } = addContact({
      name,
      type: 'person',
      ...withReach([email], [phone]),
      ...(role && { role, defaultRole: role, roles: [role] }),
      department: roleToDepartment(role) ?? '',
    })
    onLinked(id)
    showToast({
      type: 'success',
      message: t('project.crew.contactAdded', '{name} is in your contacts now', { name }),
    })
  }
  return { contact, open, add: name ? add : undefined }
}
