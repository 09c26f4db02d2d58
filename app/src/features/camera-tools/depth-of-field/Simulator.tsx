/*
 * Calculates one result from the setup and gives it to the figures, the picture, the focus ring,
 * the scene and the details, so that they agree. Changes go back through onChange, and the new
 * setup that comes down leads to the next result. On a phone the fields for gear and scene move
 * from the card into a dialog.
 */
import { ChevronRight } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import { calculateDof } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { Dialog } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useSettled } from '@/shared/hooks/ui/useSettled'
import { Details } from './Details'
import type { DofSetup, LensSetup } from './dofSetup'
import { Figures } from './Figures'
import { withinReach } from './lensLimits'
import { Picture } from './picture/Picture'
import { FocusRing } from './rings/FocusRing'
import { LensRings, useLensLimits } from './rings/LensRings'
import { GearFields, SceneFields } from './SetupFields'
import { Scene } from './scene/Scene'
import { useDofTexts } from './useDofTexts'

interface SimulatorProps {
  setup: DofSetup
  /** Has to stay the same function. */
  onChange: (change: Partial<DofSetup> | ((before: DofSetup) => Partial<DofSetup>)) => void
}

/** One setup: what is sharp, what the camera sees, the rings, and the scene from the side. */
export function Simulator({ setup, onChange }: SimulatorProps) {
  const { t } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  // Not reset when the window grows wider: the dialog is then hidden by isPhone and returns if the
  // window narrows again.
  const [isOpen, setIsOpen] = useState(false)
  // Taken apart because the fields are memoized and compare single figures; the setup itself is a
  // new object after a change.
  const { camera, sensorMode, lens, sensorWidthMm, sensorHeightMm } = setup
  const { focalLength, aperture, teleconverter, customCoC, subjectDistance, backgroundDistance } = setup
  const { number } = useDofTexts()
  const { lenses, squeeze = 1 } = useLensLimits(lens)
  const result = useMemo(() => calculateDof(setup, squeeze), [setup, squeeze])
  // Reads the focus from the setup before, so the function stays the same while the focus ring
  // turns. A lens that focuses from 0.311 m on moves a focus of 0.2 m out to 0.311 m; a focus of 3
  // m stays.
  const setLens = useCallback(
    (next: LensSetup) => onChange((before) => withinReach(before, next, lenses)),
    [onChange, lenses],
  )
  const gear = <GearFields {...{ camera, sensorMode, lens, sensorWidthMm, sensorHeightMm, onChange }} />
  // The circle of confusion is the sensor's diagonal divided by 1500: 36 × 24 mm has a diagonal of
  // 43.27 mm, which gives about 0.029 mm. A size of 0 × 0 would give 0, and 0.03 takes its place.
  const scene = (
    <SceneFields
      {...{ teleconverter, customCoC, subjectDistance, backgroundDistance, onChange }}
      sensorCoC={Math.hypot(sensorWidthMm, sensorHeightMm) / 1500 || 0.03}
    />
  )
  // The label of the phone's button. The sensor's size stands in for a mode without a name, and an
  // empty camera name is dropped, so that no comma comes first.
  const sensor = [camera, sensorMode || `${number(sensorWidthMm)} × ${number(sensorHeightMm)} mm`]
    .filter(Boolean)
    .join(', ')
  return (
    <div className="simulator">
      <section className="ui-card answer" aria-label={t('cameraTools.result', 'Result')}>
        <Figures result={result} />
        <div className="view">
          <Picture result={result} widthMm={sensorWidthMm * squeeze} heightMm={sensorHeightMm} />
        </div>
      </section>
      <section className="ui-card controls" aria-label={t('cameraTools.setup', 'Setup')}>
        {isPhone ? (
          <button type="button" className="gear" onClick={() => setIsOpen(true)}>
            <span className="clip">{sensor}</span>
            <ChevronRight aria-hidden="true" />
          </button>
        ) : (
          <>
            {gear}
            <hr />
          </>
        )}
        <div className="rings">
          <FocusRing {...{ setup, result, onChange }} />
          <LensRings {...{ lens, focalLength, aperture }} onChange={setLens} />
        </div>
        {!isPhone && (
          <>
            <hr />
            {scene}
          </>
        )}
      </section>
      <Scene {...{ setup, result, onChange }} />
      <Details result={useSettled(result)} />
      {isOpen && isPhone && (
        <Dialog isOpen title={t('dof.gear', 'Camera and lens')} onClose={() => setIsOpen(false)}>
          <div className="dof-fields">
            {gear}
            {scene}
          </div>
        </Dialog>
      )}
    </div>
  )
}
