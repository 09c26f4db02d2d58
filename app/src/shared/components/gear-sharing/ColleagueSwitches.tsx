import { Link } from 'react-router'
import { useColleagues } from '@/core/collab/useColleagues'
import type { useCatalogueAccess } from '@/core/rental-houses/useCatalogueAccess'
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '../ToggleSwitch'

/** Which of the user's connections see the catalogue. */
export function ColleagueSwitches({ access }: { access: ReturnType<typeof useCatalogueAccess> }) {
  const { t } = useTranslation()
  const colleagues = useColleagues()
  if (!colleagues) return null
  return (
    <section>
      <h3>{t('gearSharing.colleagues', 'Colleagues')}</h3>
      {colleagues.length ? (
        <>
          {colleagues.map(({ uid, name }) => (
            <ToggleSwitch
              key={uid}
              label={name}
              checked={access.isShownTo(uid)}
              disabled={access.publish.isLoading}
              onChange={() => access.showTo(uid, !access.isShownTo(uid))}
            />
          ))}
          <Link className="ui-button link" to="/contacts?tab=crew">
            {t('gearSharing.prices', 'Choose under Contacts who sees prices')}
          </Link>
        </>
      ) : (
        <p className="secondary">
          {t('gearSharing.nobody', 'Connect with your crew under Contacts, and they can see your gear here.')}
        </p>
      )}
    </section>
  )
}
