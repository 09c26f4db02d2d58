/*
 * Shows the inputs of the shimming guide and, below them, a fold that explains how to measure. The
 * setup belongs to the caller: a field shows its value from `setup` and hands an edit back through
 * `change`. The scale is the one value held in two fields, a number and a flag for infinity, which
 * `scaleOf` joins for display and the handler splits again.
 */
import { memo, useCallback, useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import { getSetting, setSetting } from '@/shared/services/settings'
import { LengthField, MountField, NumberField } from '../kit'
import { distanceLimits, focalLimits, type ShimSetup, scaleOf } from './shimSetup'
import './ShimFields.css'

interface ShimFieldsProps {
  setup: ShimSetup
  /**
   * Gets just the fields that differ, so whoever passes it has to keep the others.
   */
  change: (fields: Partial<ShimSetup>) => void
}

export function ShimFields({ setup, change }: ShimFieldsProps) {
  const { t } = useTranslation()
  // Stays the same function until `change` is another one, unlike the handlers written in the
  // markup below.
  const chooseMount = useCallback((mount: string) => change({ mount }), [change])
  // The scale has no upper limit because infinity is a valid reading there. The ∞ button sends the
  // flag alone and leaves `scaleReadingMm` as it was: with 2100 typed, switching infinity on and
  // off again brings 2100 back.
  return (
    <>
      <MountField value={setup.mount} onChange={chooseMount} />
      <NumberField
        label={t('cameraTools.focalLength', 'Focal length')}
        unit="mm"
        min={focalLimits[0]}
        max={focalLimits[1]}
        value={setup.focalLengthMm}
        onChange={(focalLengthMm) => change({ focalLengthMm })}
      />
      <LengthField
        label={t('shims.chart', 'Chart, measured')}
        min={distanceLimits[0]}
        max={distanceLimits[1]}
        value={setup.chartDistanceMm}
        onChange={(chartDistanceMm) => change({ chartDistanceMm })}
      />
      <div className="scale-reading">
        <LengthField
          label={t('shims.scale', 'Scale reads')}
          min={distanceLimits[0]}
          max={Number.POSITIVE_INFINITY}
          value={scaleOf(setup)}
          onChange={(mm) =>
            change(
              mm === Number.POSITIVE_INFINITY
                ? { isAtInfinity: true }
                : { isAtInfinity: false, scaleReadingMm: mm },
            )
          }
        />
        <Button
          aria-label={t('shims.infinity', 'Infinity')}
          aria-pressed={setup.isAtInfinity}
          onClick={() => change({ isAtInfinity: !setup.isAtInfinity })}
        >
          ∞
        </Button>
      </div>
      <hr />
      <Method />
    </>
  )
}

const seenKey = 'cameraTools.shims.methodSeen'

/** How to measure, open on the first visit. */
const Method = memo(function Method() {
  const { t } = useTranslation()
  // Read once, when the component mounts and before the effect below stores `true`. A read in each
  // render would close the fold at the next render of the first visit.
  const [isNew] = useState(() => !getSetting(seenKey, false))
  // `void` makes the effect return undefined, since React would take a returned function for a
  // cleanup.
  useEffect(() => void setSetting(seenKey, true), [])
  return (
    <Fold title={t('shims.method', 'How to measure')} isOpen={isNew}>
      <ol className="shim-method">
        <li>
          {t(
            'shims.step1',
            'Put a focus chart at a round distance, measured from the sensor mark with a tape. A zoom goes to its long end.',
          )}
        </li>
        <li>{t('shims.step2', 'Open the iris and focus by eye, enlarged on a monitor.')}</li>
        <li>{t('shims.step3', 'Read the focus scale of the lens.')}</li>
        <li>{t('shims.step4', 'Change the shims, then look again.')}</li>
      </ol>
      <p className="secondary">
        {t(
          'shims.limits',
          'Lenses that focus inside, and scales that are off themselves, can differ. Try a second lens before you open the mount.',
        )}
      </p>
    </Fold>
  )
})
