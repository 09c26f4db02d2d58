import { formatWatts } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { DeleteButton, Stepper } from '@/shared/components'
import { useFavoriteDevices } from '@/shared/components/DeviceSelectField'
import { FavoriteStar } from '@/shared/components/FavoriteStar'
import type { PowerCalculator } from './usePowerCalculatorState'
import './DeviceRows.css'

/** What hangs on the battery, with the draw of each. */
export function DeviceRows({
  devices,
  setQuantity,
  removeDevice,
}: Pick<PowerCalculator, 'devices' | 'setQuantity' | 'removeDevice'>) {
  const { t } = useTranslation()
  const favorites = useFavoriteDevices()
  if (!devices.length) {
    return (
      <p className="muted">
        {t('powerCalculator.empty', 'Start with the camera, then add all that hangs on its battery.')}
      </p>
    )
  }
  return (
    <ul className="device-rows">
      {devices.map(({ id, name, field, quantity, watts, isEstimate }) => (
        <li key={id}>
          <Stepper aria-label={name} value={quantity} max={20} onChange={(next) => setQuantity(id, next)} />
          <span className="name">{name}</span>
          {field ? <FavoriteStar {...favorites} value={name} t={t} /> : <span />}
          <span className="muted text-xs">{isEstimate && t('powerSummary.estimate', 'estimate')}</span>
          <b className={watts === undefined ? 'text-warning' : undefined}>
            {watts === undefined
              ? t('powerSummary.noFigure', 'unknown')
              : `${formatWatts(watts * quantity)} W`}
          </b>
          <DeleteButton
            label={t('powerCalculator.remove', 'Remove {name}', { name })}
            onDelete={() => removeDevice(id)}
          />
        </li>
      ))}
    </ul>
  )
}
