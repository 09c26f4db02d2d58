/*
 * Shows one of two buttons for a crew member, depending on whether `contactId` leads to a contact.
 * If it does, the button opens that contact; if not, it creates one from the member's fields and
 * reports the new id through `onLinked`.
 */
import { UserRound, UserRoundPlus } from 'lucide-react'
import { useNavigate } from 'react-router'
import { addContact, useContact } from '@/core/contacts'
import { roleToDepartment } from '@/data/collab'
import { withReach } from '@/data/contacts'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import type { CrewMember } from '@/types'

interface ContactButtonProps {
  member: CrewMember
  /**
   * The parent has to store this id as the member's `contactId`. Otherwise the button stays on
   * adding, and another press would create a second contact.
   */
  onLinked: (contactId: string) => void
}

/** Leads to somebody's contact; who has none yet gets one. */
export function ContactButton({ member, onLinked }: ContactButtonProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const contact = useContact(member.contactId)
  // A name of spaces only counts as empty, which keeps the adding button disabled.
  const name = member.name?.trim() ?? ''
  if (contact)
    return (
      <IconButton
        icon={UserRound}
        label={t('project.crew.openContact', 'Contact of {name}', { name: contact.name })}
        onClick={() => void navigate(`/contacts?focus=contact:${encodeURIComponent(contact.id)}`)}
      />
    )
  const add = () => {
    // The defaults turn absent fields into empty strings. An empty role then adds none of the
    // three role fields, while "Gaffer" fills `role`, `defaultRole` and `roles` alike.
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
  return (
    <IconButton
      icon={UserRoundPlus}
      label={
        name
          ? t('project.crew.addContact', 'Add {name} as contact', { name })
          : t('project.crew.addContactNameless', 'Add as contact: write the name first')
      }
      disabled={!name}
      onClick={add}
    />
  )
}
