import { MessageSquare, Phone } from 'lucide-react'
import { useContext } from 'react'
import { updateContact } from '@/core/contacts'
import { phonesOf, shownRole } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { Badge, Face } from '@/shared/components'
import { FavoriteStar } from '@/shared/components/FavoriteStar'
import { matchPieces } from '@/shared/utils/searchUtils'
import { personColor } from '../personColor'
import { LikelyDoublesContext, useContactList } from './directoryContext'
import './ContactRow.css'

/** One contact in the list: who, what they do and how to reach them. */
export function ContactRow({ contact }: { contact: Contact }) {
  const { t } = useTranslation()
  const list = useContactList()
  const isLikelyDouble = useContext(LikelyDoublesContext).has(contact.id)
  const { id, name, city, company } = contact
  const [phone] = phonesOf(contact)
  const role = shownRole(contact)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the row around it reads the keys
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <div
      className="contact-row"
      onClick={(event) => !(event.target as Element).closest('.star, .reach') && list.press(contact, event)}
    >
      <span
        className="ui-check"
        aria-hidden="true"
        onClick={(event) => {
          event.stopPropagation()
          list.select(id, event)
        }}
      />
      <span className="star">
        <FavoriteStar
          value={name}
          resolveId={() => id}
          isFavorite={(key) => key === id && contact.isFavorite === true}
          onToggle={() => updateContact(id, { isFavorite: !contact.isFavorite })}
          t={t}
          tabIndex={-1}
        />
      </span>
      <Face name={name} src={contact.photoUrl} color={personColor(contact)} />
      <b className="name clip" title={name}>
        {matchPieces(name, list.query).map(({ text, isMatch }, index) =>
          // biome-ignore lint/suspicious/noArrayIndexKey: a piece is its place in the name
          isMatch ? <mark key={index}>{text}</mark> : text,
        )}
      </b>
      <span className="role secondary">
        <span className="clip">{role || company}</span>
        {isLikelyDouble && <Badge tone="warning">{t('contacts.duplicate', 'Duplicate?')}</Badge>}
      </span>
      <span className="phone-number secondary clip">{phone}</span>
      <span className="city muted clip">{city}</span>
      {phone && (
        <span className="reach phone">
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
        </span>
      )}
    </div>
  )
}
