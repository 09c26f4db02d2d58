import {
  BadgeCheck,
  Building2,
  type LucideIcon,
  Mail,
  MapPin,
  MessageSquare,
  Pencil,
  Phone,
  ReceiptText,
  StickyNote,
  Trash2,
  UserX,
  Utensils,
  X,
} from 'lucide-react'
import { type ReactNode, Suspense } from 'react'
import { updateContact, useContacts } from '@/core/contacts'
import { departmentLabel, departmentOfPerson } from '@/data/collab'
import { emailsOf, isCompany, phonesOf, plainName, rolesOf } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, Face, IconButton, Slate, SlateCell } from '@/shared/components'
import { departmentColor } from '@/shared/components/departmentColor'
import { FavoriteStar } from '@/shared/components/FavoriteStar'
import { DetailHead, DetailMenu } from '@/shared/components/ListPage'
import { callLink, messageLink } from '@/shared/utils/phoneLinks'
import { LikelyDouble } from '../merge/LikelyDouble'
import type { LikelyDoubles } from '../merge/useLikelyDoubles'
import { CompanyPeople } from './CompanyPeople'
import { ContactInvoices } from './ContactInvoices'
import { ContactProjects } from './ContactProjects'
import { addressOf, foodOf } from './contactWords'
import { rateLabel } from './rateLabel'
import { useWayToCrew } from './useWayToCrew'
import './ContactDetail.css'

export interface ContactActions {
  edit: (contact: Contact) => void
  remove: (contacts: readonly Contact[]) => void
  erase: (contact: Contact) => void
  open: (id: string) => void
}

interface ContactDetailProps {
  contact: Contact
  doubles: LikelyDoubles
  actions: ContactActions
  onClose: () => void
}

/** Everything known of one contact, and the ways to reach them. */
export function ContactDetail({ contact, doubles, actions, onClose }: ContactDetailProps) {
  const { t, locale } = useTranslation()
  const company = useContacts().find(
    (other) =>
      isCompany(other) && other.id !== contact.id && plainName(other.name) === plainName(contact.company),
  )
  const double = doubles.pairs.find(
    ({ contactA, contactB }) => contactA.id === contact.id || contactB.id === contact.id,
  )
  const phones = phonesOf(contact)
  const emails = emailsOf(contact)
  const isFirm = isCompany(contact)
  const canBeErased = !isFirm && !contact.isProfileContact
  const department = isFirm ? undefined : departmentOfPerson(contact)
  const roles = isFirm ? [] : rolesOf(contact)
  const rate = isFirm ? null : rateLabel(contact.rate, t)
  const address = addressOf(contact, locale)
  const toProject = useWayToCrew(contact.id)
  const subtitle = [
    roles.join(', ') || (isFirm && t('contacts.company', 'Company')),
    department && departmentLabel(t, department),
  ]
  return (
    <>
      <DetailHead onClose={onClose}>
        <Face
          name={contact.name}
          src={contact.photoUrl}
          color={departmentColor(contact)}
          size="lg"
          className="contact-face"
        />
        <div className="grow contact-title">
          <h2>{contact.name}</h2>
          <p className="secondary">{subtitle.filter(Boolean).join(' · ')}</p>
        </div>
        <FavoriteStar
          value={contact.name}
          resolveId={() => contact.id}
          isFavorite={(key) => key === contact.id && contact.isFavorite === true}
          onToggle={() => updateContact(contact.id, { isFavorite: !contact.isFavorite })}
          t={t}
        />
        <IconButton icon={Pencil} label={t('contacts.edit', 'Edit')} onClick={() => actions.edit(contact)} />
        <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
      </DetailHead>
      <div className="ui-detail-body">
        {double && (
          <LikelyDouble
            contact={contact}
            pair={double}
            onKeepApart={doubles.keepApart}
            onMerged={(survivor) => actions.open(survivor.id)}
          />
        )}
        {(rate || contact.city) && (
          <Slate>
            {rate && (
              <SlateCell caption={t('contacts.rate.title', 'Rate')} unit={rate.period}>
                {rate.amount}
              </SlateCell>
            )}
            {contact.city && <SlateCell caption={t('contacts.city', 'City')}>{contact.city}</SlateCell>}
          </Slate>
        )}
        <ul className="contact-facts">
          {phones.map((phone) => (
            <Fact key={phone} icon={Phone} label={t('contacts.phone', 'Phone')}>
              <a href={callLink(phone)}>{phone}</a>
            </Fact>
          ))}
          {emails.map((email) => (
            <Fact key={email} icon={Mail} label={t('contacts.email', 'Email')}>
              <a href={`mailto:${email}`}>{email}</a>
            </Fact>
          ))}
          {!isFirm && contact.company && (
            <Fact icon={Building2} label={t('contacts.worksAt', 'Works at')}>
              {company ? (
                <button type="button" onClick={() => actions.open(company.id)}>
                  {contact.company}
                </button>
              ) : (
                contact.company
              )}
            </Fact>
          )}
          {address.length > 0 && (
            <Fact icon={MapPin} label={t('contacts.address', 'Address')}>
              {address.join('\n')}
            </Fact>
          )}
          {foodOf(contact, t) && (
            <Fact icon={Utensils} label={t('contacts.food', 'Food')}>
              {foodOf(contact, t)}
            </Fact>
          )}
          {contact.certifications?.length ? (
            <Fact icon={BadgeCheck} label={t('contacts.certifications', 'Certifications')}>
              {contact.certifications.join(', ')}
            </Fact>
          ) : null}
          {contact.vat_id && (
            <Fact icon={ReceiptText} label={t('contacts.vatId', 'VAT ID')}>
              {contact.vat_id}
            </Fact>
          )}
          {contact.notes && (
            <Fact icon={StickyNote} label={t('contacts.notes', 'Notes')}>
              {contact.notes}
            </Fact>
          )}
        </ul>
        {isFirm && <CompanyPeople company={contact} onOpen={actions.open} />}
        <ContactProjects contact={contact} />
        <Suspense fallback={null}>
          <ContactInvoices key={contact.id} contactId={contact.id} />
        </Suspense>
      </div>
      <div className="ui-detail-foot">
        {phones[0] && (
          <ButtonLink variant="primary" icon={Phone} className="grow" to={callLink(phones[0])}>
            {t('contacts.call', 'Call')}
          </ButtonLink>
        )}
        {phones[0] && (
          <ButtonLink icon={MessageSquare} to={messageLink(phones[0])}>
            {t('contacts.message', 'Message')}
          </ButtonLink>
        )}
        {emails[0] && (
          <ButtonLink icon={Mail} className={phones[0] ? 'desk' : 'grow'} to={`mailto:${emails[0]}`}>
            {t('contacts.email', 'Email')}
          </ButtonLink>
        )}
        {!phones[0] && !emails[0] && (
          <Button icon={Pencil} className="grow" onClick={() => actions.edit(contact)}>
            {t('contacts.addReach', 'Add number or email')}
          </Button>
        )}
        <DetailMenu
          items={[
            ...(isFirm ? [] : [toProject]),
            {
              label: t('contacts.delete', 'Delete'),
              icon: Trash2,
              detail: canBeErased && t('contacts.deleteMeans', 'From contacts only'),
              danger: true,
              onSelect: () => actions.remove([contact]),
            },
            ...(canBeErased
              ? [
                  {
                    label: t('contacts.erase.action', 'Erase this person'),
                    icon: UserX,
                    detail: t('contacts.erase.means', 'Also from projects, for good'),
                    danger: true,
                    onSelect: () => actions.erase(contact),
                  },
                ]
              : []),
          ]}
        />
      </div>
    </>
  )
}

const Fact = ({ icon: Icon, label, children }: { icon: LucideIcon; label: string; children: ReactNode }) => (
  <li>
    <Icon />
    <div>
      <small>{label}</small>
      <p>{children}</p>
    </div>
  </li>
)
