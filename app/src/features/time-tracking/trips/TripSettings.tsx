import { MapPin } from 'lucide-react'
import { useState } from 'react'
import { getDeviceLocation } from '@/data/location/services/deviceLocation'
import { geocodeAddress } from '@/data/location/services/geocodeAddress'
import { useTranslation } from '@/i18n'
import { Button, Dialog, InlineErrorMessage, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { OptionRow } from '../setup/OptionRow'
import type { SpesenState } from './useSpesenTrip'

/** How trips follow from travel days. Nothing of it is on until somebody wants it. */
export default function TripSettings({ spesen, onClose }: { spesen: SpesenState; onClose: () => void }) {
  const { t } = useTranslation()
  const { settings, setSettings } = spesen
  const { homeBase } = settings
  const [address, setAddress] = useState(homeBase?.address ?? '')
  const [isLooking, setIsLooking] = useState(false)
  const [problem, setProblem] = useState('')

  const find = async (look: () => Promise<{ lat: number; lng: number } | null>, text: string) => {
    setIsLooking(true)
    setProblem('')
    const place = await look().catch(() => null)
    setIsLooking(false)
    if (place) {
      setSettings({
        homeBase: { lat: place.lat, lng: place.lng, label: text.split(',')[0] ?? '', address: text },
      })
    } else {
      setProblem(
        t(
          'timeTracking.trip.noPlace',
          'This place was not found. Check the address and your connection, or the permission for your location.',
        ),
      )
    }
  }
  const here = () =>
    find(async () => {
      const { latitude, longitude } = await getDeviceLocation()
      return { lat: latitude, lng: longitude }
    }, address || t('timeTracking.trip.homeName', 'Home'))
  // Leaving asks first where the typed address isn't kept: only places that were found are.
  const { leave, question } = useAskBeforeLeaving({
    isChanged: !!settings.useLocation && address.trim() !== '' && address !== homeBase?.address,
    onClose,
  })
  return (
    <Dialog
      isOpen
      savesAtOnce
      title={t('timeTracking.trip.settings', 'Trips and per diems')}
      description={t(
        'timeTracking.trip.settingsText',
        'A travel day begins a trip, the next one ends it. Then one press books its per diems.',
      )}
      onClose={() => leave()}
      actions={
        <Button variant="primary" onClick={() => leave()}>
          {t('timeTracking.trip.done', 'Done')}
        </Button>
      }
    >
      <OptionRow
        checked={settings.enabled}
        onChange={(enabled) => setSettings({ enabled })}
        label={t('timeTracking.trip.enabled', 'Begin trips on travel days')}
      />
      <OptionRow
        checked={settings.fillEntryPerDiem}
        onChange={(fillEntryPerDiem) => setSettings({ fillEntryPerDiem })}
        label={t('timeTracking.trip.fill', 'Write the per diems into the days')}
      />
      <OptionRow
        checked={settings.deriveMealsFromCatering}
        onChange={(deriveMealsFromCatering) => setSettings({ deriveMealsFromCatering })}
        label={t('timeTracking.trip.catering', 'A day with catering had lunch')}
      />
      <OptionRow
        checked={settings.useLocation}
        onChange={(useLocation) => setSettings({ useLocation })}
        label={t('timeTracking.trip.useLocation', 'End trips when this device is home')}
        hint={t('timeTracking.trip.useLocationHint', 'Where it is, is compared with your home and not kept.')}
      />
      {settings.useLocation && (
        <>
          <TextField
            label={t('timeTracking.trip.homeAddress', 'Home')}
            hint={homeBase ? t('timeTracking.trip.homeSet', 'Found') : undefined}
            value={address}
            onChange={setAddress}
          />
          <p className="line">
            <Button
              busy={isLooking}
              disabled={!address.trim()}
              onClick={() => void find(() => geocodeAddress(address), address)}
            >
              {t('timeTracking.trip.findAddress', 'Find address')}
            </Button>
            <Button icon={MapPin} busy={isLooking} onClick={() => void here()}>
              {t('timeTracking.trip.here', 'I am there now')}
            </Button>
          </p>
          <InlineErrorMessage message={problem} />
          <AmountField
            label={t('timeTracking.trip.radius', 'Counts as home within')}
            suffix="km"
            value={settings.homeRadiusKm}
            onChange={(homeRadiusKm) => setSettings({ homeRadiusKm: homeRadiusKm ?? undefined })}
          />
        </>
      )}
      {question}
    </Dialog>
  )
}
