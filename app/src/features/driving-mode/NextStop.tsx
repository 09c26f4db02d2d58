import { useTranslation } from '@/i18n'
import { formatStopCountdown } from './formatStopCountdown'
import { OpenInMapsButton } from './OpenInMapsButton'
import type { Stop } from './stops'
import { useStopTexts } from './useStopTexts'

const dayMs = 86_400_000

/** What is next, to be read from a phone in its holder. */
export function NextStop({ stop, now }: { stop: Stop; now: number }) {
  const { t } = useTranslation()
  const { when, name, kind, place } = useStopTexts()(stop)
  // "in 53 h 12 min" helps nobody: further away the day says more.
  const countdown = stop.sortMs - now < dayMs ? formatStopCountdown(stop, t, new Date(now)) : ''
  return (
    <section className="drive-next" aria-label={t('drivingMode.next', 'Next')}>
      <p className="drive-time">{countdown || when}</p>
      <p className="drive-name">{name}</p>
      <p>{[kind, countdown && when].filter(Boolean).join(' · ')}</p>
      {place && <p className="secondary">{place}</p>}
      <OpenInMapsButton mapsUrl={stop.mapsUrl} t={t} />
    </section>
  )
}
