/*
 * Draws one crew member in the detail area: editable fields for whoever may edit, plain phone and
 * email links for others. It keeps no copy of the person; values come from `member`, and changes
 * to who they are go out through `onEdit`. CrewTerms is the exception, as it writes to the project
 * itself. For that reason the terms, like the foot with its links and menu, appear only once the
 * project holds the member.
 */
import { Mail, MessageSquare, Phone, Trash2, UserRound, UserRoundPlus, X } from 'lucide-react'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { useTranslation } from '@/i18n'
import { ButtonLink, IconButton } from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { DetailHead, DetailMenu } from '@/shared/components/ListPage'
import { callLink, messageLink } from '@/shared/utils/phoneLinks'
import type { CrewMember, Project, TemporaryCrewMember } from '@/types'
import { CrewPersonFields } from './CrewPersonFields'
import { CrewTerms } from './CrewTerms'
import { MemberFace } from './crewColumns'
import { useCrewContact } from './useCrewContact'
import './CrewPanel.css'

interface CrewPanelProps {
  project: Project
  /**
   * May be somebody whom the project does not hold yet, since the caller's rows come from drafts.
   */
  member: TemporaryCrewMember
  canEdit: boolean
  /**
   * Puts the cursor into the name field, by way of CrewPersonFields.
   */
  isNew: boolean
  /**
   * Gets only the fields that change; the caller merges them into the person.
   */
  onEdit: (fields: Partial<CrewMember>) => void
  /**
   * Only a request: the caller may ask for confirmation before anybody is removed.
   */
  onRemove: () => void
  /**
   * Comes from Enter in the person's fields. The caller decides whether that closes the panel or
   * starts the next person.
   */
  onDone: () => void
  onClose: () => void
}

/** One person of the crew: how to reach them, and all that is agreed with them. */
export function CrewPanel({
  project,
  member,
  canEdit,
  isNew,
  onEdit,
  onRemove,
  onDone,
  onClose,
}: CrewPanelProps) {
  const { t } = useTranslation()
  const { name, role, phone, email } = member
  // The callback stores the link once the hook has a contact id for this member. In the menu
  // below, an existing contact is shown to readers too, while adding one takes the right to edit
  // and an `add` from the hook.
  const contact = useCrewContact(member, (contactId) => onEdit({ contactId }))
  // CrewTerms finds its member by id in these two lists of the project. For somebody who is in
  // neither, its edits would match nobody and be lost without a word, so the terms wait until this
  // is true.
  const isStored = [...(project.crew ?? []), ...(project.temporaryCrew ?? [])].some(
    ({ id }) => id === member.id,
  )
  // Phone and email are checked before each link, so an empty value never becomes a dead one. In
  // the foot, the email button takes the free room only when there is no phone, and an empty span
  // fills it when there is neither. Entries of the menu that do not apply are passed as falsy
  // values.
  return (
    <>
      <DetailHead onClose={onClose}>
        <MemberFace member={member} size="lg" />
        <div className="grow crew-title">
          <h2>{name || t('project.crew.newPerson', 'New person')}</h2>
          <p className="secondary">{role}</p>
        </div>
        <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
      </DetailHead>
      <div className="ui-detail-body">
        {canEdit ? (
          <CoEdited id={entityIds.crewMember(member.id)}>
            <CrewPersonFields
              projectId={project.id}
              member={member}
              isNew={isNew}
              onChange={onEdit}
              onDone={onDone}
            />
            {isStored && <CrewTerms project={project} member={member} />}
          </CoEdited>
        ) : (
          <section className="ui-facts">
            {phone && (
              <p>
                <span className="caps">{t('project.crew.phone', 'Phone')}</span>
                <a href={callLink(phone)}>{phone}</a>
              </p>
            )}
            {email && (
              <p>
                <span className="caps">{t('project.crew.email', 'Email')}</span>
                <a href={`mailto:${email}`}>{email}</a>
              </p>
            )}
          </section>
        )}
      </div>
      {isStored && (
        <div className="ui-detail-foot">
          {phone && (
            <ButtonLink icon={Phone} className="grow" to={callLink(phone)}>
              {t('contacts.call', 'Call')}
            </ButtonLink>
          )}
          {phone && (
            <ButtonLink icon={MessageSquare} to={messageLink(phone)}>
              {t('contacts.message', 'Message')}
            </ButtonLink>
          )}
          {email && (
            <ButtonLink icon={Mail} className={phone ? 'desk' : 'grow'} to={`mailto:${email}`}>
              {t('contacts.email', 'Email')}
            </ButtonLink>
          )}
          {!phone && !email && <span className="grow" />}
          <DetailMenu
            items={[
              contact.contact
                ? {
                    label: t('project.crew.toContact', 'Show contact'),
                    icon: UserRound,
                    onSelect: contact.open,
                  }
                : canEdit &&
                  contact.add && {
                    label: t('project.crew.toContacts', 'Add to contacts'),
                    icon: UserRoundPlus,
                    onSelect: contact.add,
                  },
              canEdit && {
                label: t('project.crew.removed', 'Remove from crew'),
                icon: Trash2,
                danger: true,
                onSelect: onRemove,
              },
            ]}
          />
        </div>
      )}
    </>
  )
}
