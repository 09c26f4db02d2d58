import { useMemo } from 'react'
import { type DofResult, type LengthUnits, millimetres } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { KeptValue, LengthField, useUnits } from '../../kit'
import { type DofSetup, limits } from '../dofSetup'
import { useDofTexts } from '../useDofTexts'
import { useLensLimits } from './LensRings'
import { Ring } from './Ring'
import { farthest, focusMarks } from './ringMarks'

/** What is sharp is about a finger wide. In steps, or each third of a stop would draw all marks anew. */
const pixelsFor = (hyperfocal: number) =>
  2 ** Math.round(Math.log2(Math.min(2048, Math.max(128, hyperfocal * 16))))

/** A distance as lenses have it engraved: "2.4", 8′, 8′ 6″. */
function engraved(metres: number, units: LengthUnits, number: (value: number, decimals?: number) => string) {
  if (units === 'metric') return number(metres, 3)
  const inches = Math.round((metres * 1000) / millimetres.in)
  return inches % 12 ? `${Math.floor(inches / 12)}′ ${inches % 12}″` : `${inches / 12}′`
}

interface FocusRingProps {
  setup: DofSetup
  result: DofResult
  onChange: (change: Partial<DofSetup>) => void
}

export function FocusRing({ setup, result, onChange }: FocusRingProps) {
  const { t } = useTranslation()
  const units = useUnits()
  const { number, focus } = useDofTexts()
  const { closestFocus = 0.2 } = useLensLimits(setup.lens)
  const { focusDistance } = setup
  const { nearLimit, farLimit, hyperfocal } = result.visProsp
  const pixels = pixelsFor(hyperfocal)
  const marks = useMemo(
    () => focusMarks(closestFocus, pixels, units, (metres) => engraved(metres, units, number)),
    [closestFocus, pixels, units, number],
  )
  return (
    <Ring
      label={t('dof.focus', 'Focus')}
      note={t('dof.fromLens', 'from the lens')}
      marks={marks}
      value={focusDistance}
      onChange={(metres) => onChange({ focusDistance: metres })}
      shown={focus(focusDistance)}
      sharp={result.isTooClose ? undefined : [nearLimit, farLimit]}
      field={
        <KeptValue
          value={focusDistance >= farthest ? Number.POSITIVE_INFINITY : focusDistance * 1000}
          onChange={(mm) => onChange({ focusDistance: Math.min(farthest, mm / 1000) })}
        >
          {(field) => (
            <LengthField
              aria-label={t('dof.focusFromLens', 'Focus, from the lens')}
              {...field}
              min={(setup.lens ? closestFocus : limits.focusDistance[0]) * 1000}
              max={Number.POSITIVE_INFINITY}
            />
          )}
        </KeptValue>
      }
    />
  )
}
