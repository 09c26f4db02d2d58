/*
 * Lists the devices of one power summary, each with a bar for its part of the total: 20 W of 80 W
 * fills 25 %. A total of 0 leaves the bars empty instead of dividing by it. A device without a
 * figure also gets an empty bar, but says so in words, so that it does not pass for one that draws
 * nothing.
 */
import { formatWatts, type PowerSummary } from '@/data/devices'
import { useTranslation } from '@/i18n'
import './DeviceDraws.css'

/** Where the power goes: each device with its share of the whole draw. */
export function DeviceDraws({ summary: { devices, totalWatts } }: { summary: PowerSummary }) {
  const { t } = useTranslation()
  // Drops the heading too, so no empty section is left behind.
  if (!devices.length) return null
  return (
    <section className="device-draws">
      <h2>{t('powerSummary.devices', 'Devices')}</h2>
      <ul>
        {devices.map(({ name, watts, isEstimate }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two motors of one type are two entries
          <li key={index}>
            <span className="name">{name}</span>
            <span className="share" aria-hidden="true">
              <i style={{ width: `${totalWatts > 0 ? ((watts ?? 0) / totalWatts) * 100 : 0}%` }} />
            </span>
            <span className="muted">{isEstimate && t('powerSummary.estimate', 'estimate')}</span>
            {watts === undefined ? (
              <b className="text-warning">{t('powerSummary.noFigure', 'unknown')}</b>
            ) : (
              <b>
                {formatWatts(watts)} <small>W</small>
              </b>
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}
