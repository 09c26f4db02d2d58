/*
 * Compares the weight of a project's gear with what its vehicles may carry and shows the result as
 * a card. computeVehicleLoad does the sums in kilograms; the component turns them into text, a
 * scale and notes on what the figures leave out. The link beside the unweighed count opens
 * MissingWeightsDialog, which writes into the same project, so the estimate is worked out again
 * from the changed rows.
 */
import { useMemo, useState } from 'react'
import { useProject } from '@/core/projects'
import { useUserUnits } from '@/core/state'
import { computeVehicleLoad } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Scale } from '@/shared/components'
import { useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { useAfterFrame } from '@/shared/hooks/ui/useAfterFrame'
import { formatWeight, kilogramsPerPound } from '@/shared/utils/formatWeight'
import { formatQuantity } from '@/shared/utils/quantity'
import { MissingWeightsDialog } from './MissingWeightsDialog'
import './LoadEstimate.css'

/** Whether the gear fits into the project's vehicles. */
export function LoadEstimate({ projectId }: { projectId: string }) {
  const { t, tPlural, locale } = useTranslation()
  const { devices } = useLibraryDevices()
  const project = useAfterFrame(useProject(projectId))
  // The dialog is mounted only while this is true. It gathers the unweighed rows once when it
  // mounts, so each opening starts from a new list.
  const [isEditing, setIsEditing] = useState(false)
  // There may be no project to read yet. The card then still renders, with an estimate based on no
  // categories.
  const { categories = [], projectRequirements } = project ?? {}
  // Depends on the two parts of the project that go into the sums, so a change elsewhere, such as
  // to the name, costs no new calculation while these two stay the same objects.
  const load = useMemo(
    () => computeVehicleLoad({ categories, projectRequirements }, devices),
    [categories, projectRequirements, devices],
  )
  // Needed for Scale alone, which gets bare numbers and a unit. Load and limit are both divided by
  // kilogramsPerPound for pounds, so their ratio is the same in either unit: 500 of 1000 kg is
  // still half as about 1102 of 2205 lb.
  const isMetric = useUserUnits() === 'metric'
  // The load is in kilograms and formatWeight is given grams, hence the factor: 12.5 kg goes in as
  // 12500.
  const weight = (kg: number) => formatWeight(kg * 1000, locale)
  // Payload total, scale and verdict appear only with hasKnownPayload, as there is nothing to
  // compare with otherwise. Two notes cover its absence: one for a project without vehicles, one
  // for vehicles whose payload is not known. In the list of vehicles a payload of 0 reads as
  // unknown too. The unweighed count stands apart from all this, because the total leaves those
  // units out whether or not there is a vehicle.
  return (
    <div className="ui-card load">
      <h3>{t('rental.loadEstimate.title', 'Load estimate')}</h3>
      <dl>
        <dt>{t('rental.loadEstimate.estimatedWeight', 'Estimated gear weight')}</dt>
        <dd>{weight(load.totalKg)}</dd>
        {load.hasKnownPayload && (
          <>
            <dt>{t('rental.loadEstimate.fleetPayload', 'Vehicle payload total')}</dt>
            <dd>{weight(load.fleetPayloadKg)}</dd>
          </>
        )}
      </dl>
      {load.hasKnownPayload && (
        <>
          <Scale
            value={isMetric ? load.totalKg : load.totalKg / kilogramsPerPound}
            limit={isMetric ? load.fleetPayloadKg : load.fleetPayloadKg / kilogramsPerPound}
            unit={isMetric ? ' kg' : ' lb'}
          />
          {load.overloaded ? (
            <p className="text-error">
              {t('rental.loadEstimate.overloadedBy', 'Overloaded by')} {weight(load.overloadedBy)}
            </p>
          ) : (
            <p>
              {t('rental.loadEstimate.fits', 'Fits')}, {weight(load.remainingKg)}{' '}
              {t('rental.loadEstimate.spare', 'spare')}
            </p>
          )}
        </>
      )}
      {load.cars.length === 0 ? (
        <p className="muted">
          {t(
            'rental.loadEstimate.noVehicles',
            'No vehicles configured — add them under Project Requirements → Vehicles.',
          )}
        </p>
      ) : (
        <ul className="muted">
          {load.cars.map(({ id, type, payloadKg, isOverride }) => (
            <li key={id}>
              {type || t('rental.loadEstimate.unnamedVehicle', 'Vehicle')}:{' '}
              {payloadKg ? weight(payloadKg) : t('rental.loadEstimate.payloadUnknown', 'payload unknown')}{' '}
              {isOverride && t('rental.loadEstimate.overridden', '(overridden)')}
            </li>
          ))}
        </ul>
      )}
      {load.cars.length > 0 && !load.hasKnownPayload && (
        <p className="muted">
          {t('rental.loadEstimate.noPayloadData', 'No payload allowance known for the configured vehicles.')}
        </p>
      )}
      {load.unweighedItems > 0 && (
        <p>
          {t('rental.loadEstimate.unweighedPrefix', 'Not included:')} {formatQuantity(load.unweighedItems)}{' '}
          {tPlural('rental.loadEstimate.unweighedSuffix', load.unweighedItems, {
            one: 'item(s) without weight data',
            other: 'item(s) without weight data',
          })}
          .{' '}
          <button data-edits type="button" className="ui-button link" onClick={() => setIsEditing(true)}>
            {t('rental.loadEstimate.addMissingWeights', 'Add missing weights')}
          </button>
        </p>
      )}
      {isEditing && <MissingWeightsDialog projectId={projectId} onClose={() => setIsEditing(false)} />}
    </div>
  )
}
