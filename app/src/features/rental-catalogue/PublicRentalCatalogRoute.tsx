import { Globe, Mail, MapPin, Phone, UserRound } from 'lucide-react'
import type { ReactNode } from 'react'
import { useParams } from 'react-router'
import { askCollab } from '@/core/collab/askCollab'
import { useQuery } from '@/core/query'
import type { CataloguePayload } from '@/data/rental-houses'
import { fetchPublicCatalog } from '@/data/rental-houses/services/catalogues'
import { useTranslation } from '@/i18n'
import { EmptyState, type IconComponent, SeoHead } from '@/shared/components'
import { CatalogueList } from '@/shared/components/gear-sharing/CatalogueList'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { countryName } from '@/shared/utils/countries'
import { safeExternalHref } from '@/shared/utils/security/safeExternalHref'
import { AppearanceSwitch } from './AppearanceSwitch'
import './PublicRentalCatalogRoute.css'

/** Gear that somebody lends, for everybody with the link. */
export default function PublicRentalCatalogRoute() {
  const { t } = useTranslation()
  const link = useParams()['*']?.replace(/\/+$/, '') ?? ''
  const { data, isLoading } = useQuery({
    queryKey: ['rental-catalogue', link],
    queryFn: () => askCollab((client) => fetchPublicCatalog(client, link)),
  })
  return (
    <div className="rental-catalogue">
      <SeoHead title={t('rentalCatalogue.title', 'Rental Catalogue')} noindex />
      <AppearanceSwitch />
      {isLoading ? (
        <PageSkeleton label={t('common.loading', 'Loading…')} />
      ) : data ? (
        <Catalogue catalogue={data} />
      ) : (
        <EmptyState
          illustration="case"
          title={t('rentalCatalogue.notFound', 'There is no catalogue here')}
          description={t(
            'rentalCatalogue.notFoundText',
            'The link may have ended, or you are offline. Ask whoever sent it.',
          )}
        />
      )}
    </div>
  )
}

function Catalogue({
  catalogue: { houseName, company, items, categoryOrder },
}: {
  catalogue: CataloguePayload
}) {
  const { t, locale } = useTranslation()
  const { contact_person: person, phone, email, website, address, city, country } = company
  const site = safeExternalHref(website, { protocols: ['https', 'http'] })
  const place = [city, countryName(country, locale) || country].filter(Boolean).join(', ')
  return (
    <>
      <header>
        <h1 className="wrap-anywhere">{houseName || t('rentalCatalogue.title', 'Rental Catalogue')}</h1>
        <ul>
          {person && person !== houseName && <Fact icon={UserRound}>{person}</Fact>}
          {phone && (
            <Fact icon={Phone}>
              <a href={`tel:${phone}`}>{phone}</a>
            </Fact>
          )}
          {email && (
            <Fact icon={Mail}>
              <a href={`mailto:${email}`}>{email}</a>
            </Fact>
          )}
          {website && (
            <Fact icon={Globe}>
              {site ? (
                <a href={site} target="_blank" rel="noopener noreferrer">
                  {website}
                </a>
              ) : (
                website
              )}
            </Fact>
          )}
          {(address || place) && <Fact icon={MapPin}>{address || place}</Fact>}
        </ul>
      </header>
      {items.length ? (
        <div className="ui-card gear">
          <CatalogueList items={items} categoryOrder={categoryOrder} heading="h2" />
        </div>
      ) : (
        <p className="secondary">{t('rentalCatalogue.empty', 'Nothing can be borrowed at the moment.')}</p>
      )}
    </>
  )
}

const Fact = ({ icon: Icon, children }: { icon: IconComponent; children: ReactNode }) => (
  <li>
    <Icon />
    <span className="wrap-anywhere">{children}</span>
  </li>
)
