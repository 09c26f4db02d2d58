/*
 * Shows the gear catalogue that a colleague shares, with nothing in it to edit. The head carries
 * the catalogue's name, or the owner's where it has none, the body lists the gear, and the foot
 * offers a call or an email. RentalHousesRoute draws it in place of HouseDetail when the open
 * entry has __shared set.
 */
import { Mail, Phone, X } from 'lucide-react'
import type { SharedCatalogue } from '@/data/rental-houses/services/catalogues'
import { useTranslation } from '@/i18n'
import { ButtonLink, IconButton } from '@/shared/components'
import { CatalogueList } from '@/shared/components/gear-sharing/CatalogueList'
import { DetailHead } from '@/shared/components/ListPage'
import { callLink } from '@/shared/utils/phoneLinks'
import './HouseDetail.css'

interface SharedDetailProps {
  catalogue: SharedCatalogue
  onClose: () => void
}

/** Gear that a colleague lends. */
export function SharedDetail({ catalogue, onClose }: SharedDetailProps) {
  const { t } = useTranslation()
  // Sets are listed ahead of single items. The list is drawn when there is at least one item;
  // otherwise a sentence says that nothing can be borrowed.
  const { name, ownerName, company, items, sets, categoryOrder, prices, currency } = catalogue
  // The catalogue must have a company, but phone and email may be missing: each button depends on
  // its own value, and without both the foot is dropped.
  const { phone, email } = company
  return (
    <>
      <DetailHead onClose={onClose}>
        <div className="grow house-title">
          <h2>{name || ownerName}</h2>
          <p className="secondary">
            {t('rentalHouses.sharedHint', 'Read-only gear catalogues shared with you by connected crew.')}
          </p>
        </div>
        <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
      </DetailHead>
      <div className="ui-detail-body">
        {items.length ? (
          <CatalogueList
            items={[...sets, ...items]}
            categoryOrder={categoryOrder}
            prices={prices}
            currency={currency}
          />
        ) : (
          <section>
            <p className="secondary">
              {t('rentalHouses.sharedEmpty', 'Nothing can be borrowed at the moment.')}
            </p>
          </section>
        )}
      </div>
      {(phone || email) && (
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
        </div>
      )}
    </>
  )
}
