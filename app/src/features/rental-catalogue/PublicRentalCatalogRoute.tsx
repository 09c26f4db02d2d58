import { Globe, Mail, MapPin, Phone, Send, UserRound } from 'lucide-react'
import { type ReactNode, useContext, useState } from 'react'
import { useParams } from 'react-router'
import { askCollab } from '@/core/collab/askCollab'
import { useQuery } from '@/core/query'
import {
  type CatalogueItem,
  type CataloguePayload,
  type CatalogueSet,
  createUnitsLeft,
  freeUnitsOn,
} from '@/data/rental-houses'
import { fetchPublicCatalog } from '@/data/rental-houses/services/catalogues'
import { useTranslation } from '@/i18n'
import { BulkBar, Button, EmptyState, type IconComponent, SeoHead } from '@/shared/components'
import { CatalogueList } from '@/shared/components/gear-sharing/CatalogueList'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { GearRequestContext } from '@/shared/contexts/registries'
import { countryName } from '@/shared/utils/countries'
import { callLink } from '@/shared/utils/phoneLinks'
import { safeExternalHref } from '@/shared/utils/security/safeExternalHref'
import { AppearanceSwitch } from './AppearanceSwitch'
import { GearRequestDialog } from './GearRequestDialog'
import { useRequestedGear } from './useRequestedGear'
import { type Days, WantedDays } from './WantedDays'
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
        <Catalogue link={link} catalogue={data} />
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

interface CatalogueProps {
  link: string
  catalogue: CataloguePayload
}

function Catalogue({ link, catalogue: { houseName, company, items, categoryOrder } }: CatalogueProps) {
  const { t, locale } = useTranslation()
  const loadPort = useContext(GearRequestContext)
  const { chosen, requested, control, clear } = useRequestedGear(items)
  const [isAsking, setIsAsking] = useState(false)
  const [days, setDays] = useState<Days>({ start: '', end: '' })
  const { contact_person: person, phone, email, website, address, city, country } = company
  const hasControls = days.start !== '' || loadPort !== undefined
  const freeOf = (entry: CatalogueItem | CatalogueSet) => freeUnitsOn(entry, days.start, days.end)
  const countOf = (entry: CatalogueItem | CatalogueSet) => freeOf(entry) ?? entry.quantity
  const leftOf = createUnitsLeft(items, chosen, countOf)
  const controlOf = (entry: CatalogueItem | CatalogueSet) => {
    const left = leftOf(entry)
    return (
      <>
        {(freeOf(entry) !== undefined || left < entry.quantity) && (
          <span className={left ? 'secondary' : 'text-warning'}>
            {t('subrentals.form.freeShort', '{count} free', { count: left })}
          </span>
        )}
        {loadPort && (left > 0 || chosen.has(entry.id)) && control({ ...entry, quantity: left })}
      </>
    )
  }
  const site = safeExternalHref(website, { protocols: ['https', 'http'] })
  const place = [city, countryName(country, locale) || country].filter(Boolean).join(', ')
  return (
    <>
      <header>
        <h1 className="wrap-anywhere">
          {/* Who has no name is called by their address, which stands below. */}
          {(houseName !== email && houseName) || t('rentalCatalogue.title', 'Rental Catalogue')}
        </h1>
        <ul>
          {person && person !== houseName && <Fact icon={UserRound}>{person}</Fact>}
          {phone && (
            <Fact icon={Phone}>
              <a href={callLink(phone)}>{phone}</a>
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
      {items.some(({ lessFree }) => lessFree) && <WantedDays days={days} onChange={setDays} />}
      {items.length ? (
        <div className="ui-card gear">
          <CatalogueList
            items={items}
            categoryOrder={categoryOrder}
            heading="h2"
            control={hasControls ? controlOf : undefined}
          />
        </div>
      ) : (
        <p className="secondary">{t('rentalCatalogue.empty', 'Nothing can be borrowed at the moment.')}</p>
      )}
      <BulkBar count={isAsking ? 0 : requested.length} onClear={clear}>
        <Button size="sm" variant="primary" icon={Send} onClick={() => setIsAsking(true)}>
          {t('rentalCatalogue.request', 'Request gear')}
        </Button>
      </BulkBar>
      {isAsking && loadPort && (
        <GearRequestDialog
          houseName={houseName}
          items={requested}
          days={days}
          onSend={async (request) => (await loadPort()).sendGearRequest(link, request)}
          onSent={clear}
          onClose={() => setIsAsking(false)}
        />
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
