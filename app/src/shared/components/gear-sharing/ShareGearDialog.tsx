import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { useSelfHouse } from '@/core/rental-houses'
import { useCatalogueAccess } from '@/core/rental-houses/useCatalogueAccess'
import { useCloudSyncConsent, useCurrentUid } from '@/data/auth'
import { gearSets } from '@/data/records/gearSets'
import { ownedGear } from '@/data/records/ownedGear'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { buildCatalogue, isSelfHouse, selfHouseId } from '@/data/rental-houses'
import { useTranslation } from '@/i18n'
import { useSenderName } from '@/shared/hooks/collab/useSenderName'
import { useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { Button } from '../Button'
import { Dialog } from '../Dialog'
import { Notice } from '../Notice'
import { CatalogueLink } from './CatalogueLink'
import { CatalogueLookFields } from './CatalogueLookFields'
import { ColleagueSwitches } from './ColleagueSwitches'
import './ShareGearDialog.css'

interface ShareGearDialogProps {
  /** The house whose gear is shown; without one it is the user's own gear. */
  house?: UserRentalHouse
  onClose: () => void
}

const nobody: UserRentalHouse = { id: selfHouseId(''), name: '' }

/** Who sees the gear of a house, or one's own, and what of it. Everything applies at once. */
export default function ShareGearDialog({ house: given, onClose }: ShareGearDialogProps) {
  const { t, tPlural } = useTranslation()
  const uid = useCurrentUid()
  const { status: consent } = useCloudSyncConsent(uid)
  const self = useSelfHouse()
  const house = given ?? self ?? nobody
  const isSelf = isSelfHouse(house)
  const sender = useSenderName({ savesOnClose: isSelf })
  // Without a name the page is up all the same, and the next dialog asks again.
  const access = useCatalogueAccess(house, isSelf ? () => sender.keep().catch(() => {}) : undefined)
  const items = useRecords(ownedGear)
  const sets = useRecords(gearSets)
  const { devices } = useLibraryDevices()
  const { payload } = useMemo(
    () => buildCatalogue({ house, ownedGear: items, gearSets: sets, deviceLibrary: devices }),
    [house, items, sets, devices],
  )
  return (
    <Dialog
      isOpen
      width={600}
      onClose={onClose}
      title={
        isSelf
          ? t('gearSharing.own', 'Share my gear')
          : t('gearSharing.ofHouse', 'Share the gear of {name}', { name: house.name })
      }
      description={t(
        'gearSharing.text',
        'Others see names, quantities and parts. Serial numbers, values and notes stay with you, and prices too unless you show them to a colleague.',
      )}
      summary={
        uid &&
        tPlural('gearSharing.count', payload.items.length, {
          one: '{count} entry is shown',
          other: '{count} entries are shown',
        })
      }
      actions={
        <Button variant="primary" onClick={onClose}>
          {t('gearSharing.done', 'Done')}
        </Button>
      }
    >
      {uid && (consent === 'missing' || consent === 'withdrawn') ? (
        <Notice>
          {t(
            'gearSharing.needsSync',
            'Others see copies in the cloud. Allow cloud sync in the settings first.',
          )}
        </Notice>
      ) : uid ? (
        <div className="gear-sharing">
          {isSelf && sender.field}
          <CatalogueLink access={access} />
          <ColleagueSwitches access={access} />
          <CatalogueLookFields house={house} payload={payload} hasSets={sets.length > 0} />
        </div>
      ) : (
        <Notice>{t('gearSharing.signIn', 'Sign in to show your gear to others.')}</Notice>
      )}
    </Dialog>
  )
}
