/*
 * Shows the current lens setup and a second one next to each other, each with its picture, its
 * figures and rings to change it. The second holds only lens settings, which are laid over the
 * page's setup, so camera and scene stay common to both. Changes go up through onChange, and
 * setting compared to null ends the comparison. On a phone a short button takes the place of
 * figures and rings, and the rings open in a dialog.
 */
import { useMemo, useState } from 'react'
import { calculateDof, type DofResult } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useLengths } from '../kit'
import type { DofPage, LensSetup } from './dofSetup'
import { Figures } from './Figures'
import { withinReach } from './lensLimits'
import { Picture } from './picture/Picture'
import { LensRings, useLensLimits } from './rings/LensRings'
import { useDofTexts } from './useDofTexts'
import './Comparison.css'

interface ComparisonProps {
  setup: DofPage
  compared: LensSetup
  onChange: (change: Partial<DofPage>) => void
}

/** Two lenses or stops side by side, on the same camera and scene. */
export function Comparison({ setup, compared, onChange }: ComparisonProps) {
  // The lens list is needed because a change to the first setup, or taking over the second, passes
  // through withinReach before it reaches the page. Changes to the second one are stored as they
  // come.
  const { lenses } = useLensLimits(compared.lens)
  return (
    <div className="dof-comparison">
      <One
        setup={setup}
        onChange={(next) => onChange(withinReach(setup, next, lenses))}
        onUse={() => onChange({ compared: null })}
      />
      <One
        setup={{ ...setup, ...compared }}
        onChange={(next) => onChange({ compared: next })}
        onUse={() => onChange({ ...withinReach(setup, compared, lenses), compared: null })}
      />
    </div>
  )
}

interface OneProps {
  setup: DofPage
  onChange: (change: LensSetup) => void
  onUse: () => void
}

function One({ setup, onChange, onUse }: OneProps) {
  const { t } = useTranslation()
  const texts = useDofTexts()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const [isOpen, setIsOpen] = useState(false)
  const { lens, focalLength, aperture, sensorWidthMm, sensorHeightMm } = setup
  // A lens without a squeeze factor counts as 1. With a factor of 2, a sensor 24 mm wide is drawn
  // as 48 mm at the same height.
  const { squeeze = 1 } = useLensLimits(lens)
  const result = useMemo(() => calculateDof(setup, squeeze), [setup, squeeze])
  const name = texts.lens(setup)
  // Built once, as it goes into the header on a wide screen and into the dialog's actions on a
  // phone.
  const use = (
    <Button variant="quiet" onClick={onUse}>
      {t('dof.useThis', 'Use this')}
    </Button>
  )
  const rings = (
    <div className="rings">
      <LensRings {...{ lens, focalLength, aperture, onChange }} />
    </div>
  )
  return (
    <section className="ui-card" aria-label={name}>
      {!isPhone && (
        <header>
          <b className="grow clip">{name}</b>
          {use}
        </header>
      )}
      <div className="view">
        <Picture result={result} widthMm={sensorWidthMm * squeeze} heightMm={sensorHeightMm} />
      </div>
      {isPhone ? (
        <>
          <Short result={result} name={name} onOpen={() => setIsOpen(true)} />
          <Dialog isOpen={isOpen} title={name} onClose={() => setIsOpen(false)} actions={use}>
            {rings}
          </Dialog>
        </>
      ) : (
        <>
          <Figures result={result} />
          {rings}
        </>
      )}
    </section>
  )
}

interface ShortProps {
  result: DofResult
  name: string
  /** Leads to the rings of this setup. */
  onOpen: () => void
}

/** One setup's answer in brief: two of them fit on a phone. */
function Short({ result, name, onOpen }: ShortProps) {
  const { t } = useTranslation()
  const { measure } = useLengths()
  const { limit } = useDofTexts()
  // If the subject is too close, total and limits are left out and only the hint and the name
  // remain.
  const { exact, isTooClose } = result
  const total = measure(exact.total)
  const near = limit(result, exact.near)
  // A far limit can come without a unit; the text then takes the unit of the near one.
  const far = limit(result, exact.far)
  return (
    <button type="button" className="short" onClick={onOpen}>
      {isTooClose ? (
        <b>{t('dof.tooClose', 'Too close for this lens')}</b>
      ) : (
        <span className="total">
          {total.value}
          {total.unit && <small> {total.unit}</small>}
        </span>
      )}
      <span className="limits">
        <b>{name}</b>
        {!isTooClose && `${near.value} – ${far.value} ${far.unit || near.unit}`}
      </span>
    </button>
  )
}
