import { isTravelDay } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { nowIso } from '@/shared/utils/plain'
import type { AnyEntry } from '../useTimesheet'
import type { SpesenState } from './useSpesenTrip'

interface TripHintProps {
  spesen: SpesenState
  /** The days that are shown. */
  entries: readonly AnyEntry[]
}

/** Tells whoever notes travel days, once, that their per diems can be counted. */
export function TripHint({ spesen: { trip, settings, setSettings }, entries }: TripHintProps) {
  const { t } = useTranslation()
  if (trip || settings.enabled || settings.hintDismissedAt) return null
  if (!entries.some(({ dayType }) => isTravelDay(dayType))) return null
  return (
    <Notice
      title={t('timeTracking.trip.hint', 'Count the per diems of your trips?')}
      onClose={() => setSettings({ hintDismissedAt: nowIso() })}
      actions={
        <Button onClick={() => setSettings({ enabled: true, hintDismissedAt: nowIso() })}>
          {t('timeTracking.trip.enabled', 'Begin trips on travel days')}
        </Button>
      }
    >
      {t(
        'timeTracking.trip.settingsText',
        'A travel day begins a trip, the next one ends it. Then one press books its per diems.',
      )}
    </Notice>
  )
}
