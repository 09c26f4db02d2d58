import { Globe, Mail, MapPin, Pencil, Phone, Share2, Trash2, UserRound, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useHouseContact } from '@/core/rental-houses'
import { isOwnHouse } from '@/data/rental-houses'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, IconButton, type IconComponent, Slate, SlateCell } from '@/shared/components'
import { DetailHead } from '@/shared/components/ListPage'
import { callLink } from '@/shared/utils/phoneLinks'
import { formatPercent } from '@/shared/utils/quantity'
import { safeExternalHref } from '@/shared/utils/security/safeExternalHref'
import { HouseCatalogue } from './HouseCatalogue'
import { HouseReliability } from './HouseReliability'
import { HouseProjects, HouseSubrentals } from './HouseWork'
import { HouseStar } from './houseColumns'
import type { ListedHouse } from './houseView'
import './HouseDetail.css'

interface HouseDetailProps {
  house: ListedHouse
  onEdit: () => void
  onShare: () => void
  onDelete: () => void
  onClose: () => void
}

/** Everything known of one house, and the ways to reach it. */
export function HouseDetail({ house, onEdit, onShare, onDelete, onClose }: HouseDetailProps) {
  const { t, locale } = useTranslation()
  const { contact_person, phone, email } = useHouseContact(house)
  const { website, address, notes, payment_terms: terms } = house
  const isOwn = isOwnHouse(house)
  const site = safeExternalHref(website, { protocols: ['https', 'http'] })
  const place = [house.city, house.__country].filter(Boolean).join(', ')
  const rules = house.custom_pricing_rules ?? {}
  const hasRules = Object.values(rules).some(Boolean)
  return (
    <>
      <DetailHead onClose={onClose}>
        <div className="grow house-title">
          <h2>{house.name}</h2>
          <p className="secondary">{place}</p>
        </div>
        <HouseStar house={house} />
        {isOwn && <IconButton icon={Pencil} label={t('rentalHouses.edit', 'Edit')} onClick={onEdit} />}
        <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
      </DetailHead>
      <div className="ui-detail-body house-detail">
        <ul className="reach">
          {contact_person && (
            <Line icon={UserRound} label={t('rentalHouses.person', 'Contact person')}>
              {house.contact_id ? (
                <Link to={`/contacts?focus=contact:${encodeURIComponent(house.contact_id)}`}>
                  {contact_person}
                </Link>
              ) : (
                contact_person
              )}
            </Line>
          )}
          {phone && (
            <Line icon={Phone} label={t('rentalHouses.phone', 'Phone')}>
              <a href={callLink(phone)}>{phone}</a>
            </Line>
          )}
          {email && (
            <Line icon={Mail} label={t('rentalHouses.email', 'Email')}>
              <a href={`mailto:${email}`}>{email}</a>
            </Line>
          )}
          {website && (
            <Line icon={Globe} label={t('rentalHouses.website', 'Website')}>
              {site ? (
                <a href={site} target="_blank" rel="noopener noreferrer">
                  {website}
                </a>
              ) : (
                website
              )}
            </Line>
          )}
          {address && (
            <Line icon={MapPin} label={t('rentalHouses.address', 'Address')}>
              {address}
            </Line>
          )}
        </ul>
        {(isOwn || notes) && (
          <section>
            <h3>{t('rentalHouses.notes', 'Notes')}</h3>
            {notes ? (
              <p className="notes">{notes}</p>
            ) : (
              <p className="secondary">{t('rentalHouses.noNotes', 'No notes yet')}</p>
            )}
          </section>
        )}
        <HouseCatalogue house={house} />
        {(terms || hasRules) && (
          <section>
            <h3>{t('rentalHouses.terms', 'Business terms')}</h3>
            {terms && <p className="notes">{terms}</p>}
            {hasRules && (
              <Slate className="house-rules">
                {rules.monthly_discount_percent ? (
                  <SlateCell caption={t('rentalHouses.monthDiscount', 'Discount by the month')}>
                    {formatPercent(rules.monthly_discount_percent)}
                  </SlateCell>
                ) : null}
                {rules.weekend_rate_multiplier ? (
                  <SlateCell caption={t('rentalHouses.weekend', 'Days for a weekend')}>
                    {rules.weekend_rate_multiplier.toLocaleString(locale)}
                  </SlateCell>
                ) : null}
                {rules.insurance_rate_percent ? (
                  <SlateCell caption={t('rentalHouses.insurance', 'Insurance')}>
                    {formatPercent(rules.insurance_rate_percent)}
                  </SlateCell>
                ) : null}
              </Slate>
            )}
          </section>
        )}
        <HouseReliability house={house} />
        <HouseProjects houseId={house.id} />
        <HouseSubrentals name={house.name} />
      </div>
      <div className="ui-detail-foot">
        {phone && (
          <ButtonLink variant="primary" icon={Phone} className="grow" to={callLink(phone)}>
            {t('rentalHouses.call', 'Call')}
          </ButtonLink>
        )}
        {email && (
          <ButtonLink icon={Mail} className="grow" to={`mailto:${email}`}>
            {t('rentalHouses.email', 'Email')}
          </ButtonLink>
        )}
        {!phone && !email && site && (
          <ButtonLink icon={Globe} className="grow" to={site}>
            {t('rentalHouses.website', 'Website')}
          </ButtonLink>
        )}
        {!phone && !email && !site && isOwn && (
          <Button icon={Pencil} className="grow" onClick={onEdit}>
            {t('rentalHouses.edit', 'Edit')}
          </Button>
        )}
        {isOwn && (
          <IconButton
            icon={Share2}
            variant="default"
            label={t('rentalHouses.share', 'Share its gear')}
            onClick={onShare}
          />
        )}
        {isOwn && (
          <IconButton
            icon={Trash2}
            variant="default"
            label={t('rentalHouses.delete', 'Delete')}
            onClick={onDelete}
          />
        )}
      </div>
    </>
  )
}

const Line = ({
  icon: Icon,
  label,
  children,
}: {
  icon: IconComponent
  label: string
  children: ReactNode
}) => (
  <li>
    <Icon />
    <div>
      <small>{label}</small>
      <p>{children}</p>
    </div>
  </li>
)
