/*
 * Shows the inputs for a lens, its mount and length, and the diopters in front of it. They keep no
 * copy of the setup: an edit becomes an update function that gets the setup before it and returns
 * the changed fields. Edits of the lens go through withLens, edits of a diopter replace one entry
 * of the list by its index. Parts that don't depend on the diopters are memoized, which works as
 * long as the callbacks handed to them stay the same functions.
 */
import { Plus, X } from 'lucide-react'
import { memo, useCallback, useRef } from 'react'
import { flushSync } from 'react-dom'
import type { CatalogLens } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { LengthField, LensField, MountField, NumberField, useCatalogLens, useLengths } from '../kit'
import {
  type DiopterSetup,
  fieldsOfLens,
  isPlacedAsUsual,
  lensFrontOf,
  lensOf,
  limits,
  mostDiopters,
  type PlacedDiopter,
  placeAsUsual,
  usualPlaces,
  withLens,
} from './diopterSetup'
import { StrengthPicker } from './StrengthPicker'
import './DiopterFields.css'

interface DiopterFieldsProps {
  setup: DiopterSetup
  /**
   * Takes a function rather than fields, so callbacks can build on the latest setup without
   * listing it as a dependency.
   */
  change: (update: (before: DiopterSetup) => Partial<DiopterSetup>) => void
}

export function DiopterFields({ setup, change }: DiopterFieldsProps) {
  const { t } = useTranslation()
  const { diopters } = setup
  // Stays the same function while change does; LensFigures and LensBody rely on that to skip
  // renders.
  const changeLens = useCallback(
    (fields: Partial<DiopterSetup>) => change((before) => withLens(before, fields)),
    [change],
  )
  const chooseLens = useCallback(
    (name: string, lens: CatalogLens | undefined) => changeLens(fieldsOfLens(name, lens)),
    [changeLens],
  )
  // While the diopters sit in their usual places, a new one gets the usual place for a stack one
  // larger. Once somebody has moved one, it goes 6 mm in front of the foremost: with diopters at
  // 150 and 156 mm it lands at 162 mm.
  const add = () =>
    change((before) => {
      // The leading 0 covers an empty list, where Math.max would give -Infinity; a diopter without
      // a place counts as 0 too.
      const front = Math.max(0, ...before.diopters.map(({ sensorDistanceMm }) => sensorDistanceMm ?? 0))
      // Null when there are no usual places to take the last one from; the new diopter then starts
      // without a distance.
      const usual = usualPlaces(before, before.diopters.length + 1).at(-1) ?? null
      const sensorDistanceMm = isPlacedAsUsual(before) ? usual : front + 6
      return { diopters: [...before.diopters, { strength: 1, sensorDistanceMm }] }
    })
  const addButton = useRef<HTMLButtonElement>(null)
  const remove = (place: number) => {
    // The update has to reach the page before the focus moves. With the full number of diopters
    // the add button isn't rendered, and its ref is filled again by this very render.
    flushSync(() => change((before) => ({ diopters: before.diopters.filter((_, index) => index !== place) })))
    addButton.current?.focus() // The button that had the focus is gone.
  }
  return (
    <>
      <LensField value={setup.lens} onChange={chooseLens} />
      <LensFigures
        lens={setup.lens}
        focalLengthMm={setup.focalLengthMm}
        closestFocusMm={setup.closestFocusMm}
        changeLens={changeLens}
      />
      {diopters.map((diopter, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a diopter has nothing but its place
        <DiopterField key={index} {...{ diopter, place: index, setup, change }}>
          <IconButton
            icon={X}
            size="sm"
            label={t('diopterCalculator.remove', 'Remove diopter')}
            onClick={oncePerPress(() => remove(index))}
          />
        </DiopterField>
      ))}
      {diopters.length < mostDiopters && (
        <Button
          ref={addButton}
          variant="quiet"
          icon={Plus}
          className="add-diopter"
          data-tour="add-diopter"
          onClick={add}
        >
          {diopters.length
            ? t('diopterCalculator.another', 'Another diopter')
            : t('diopterCalculator.add', 'Add a diopter')}
        </Button>
      )}
      <hr />
      <LensBody
        mount={setup.mount}
        lengthMm={setup.lensLengthMm}
        usualMm={lensOf(setup).lensLengthMm}
        changeLens={changeLens}
      >
        {!isPlacedAsUsual(setup) && usualPlaces(setup).length > 0 && (
          <Button onClick={() => change(placeAsUsual)}>
            {t('diopterCalculator.placeAll', 'Place diopters in front of the lens')}
          </Button>
        )}
      </LensBody>
    </>
  )
}

type ChangeLens = (fields: Partial<DiopterSetup>) => void

/** The figures of the lens render on their own: they don't change while a diopter moves. */
const LensFigures = memo(function LensFigures({
  lens,
  focalLengthMm,
  closestFocusMm,
  changeLens,
}: Pick<DiopterSetup, 'lens' | 'focalLengthMm' | 'closestFocusMm'> & { changeLens: ChangeLens }) {
  const { t } = useTranslation()
  // For a lens that isn't in the catalog both ends are undefined and therefore equal, so no zoom
  // range is shown; a lens with equal ends shows none either.
  const { short, long } = useCatalogLens(lens)?.focalLengths ?? {}
  return (
    <div className="pair">
      <NumberField
        label={t('cameraTools.focalLength', 'Focal length')}
        labelEnd={short !== long && `${short}–${long}`}
        unit="mm"
        min={limits.focalLengthMm[0]}
        max={limits.focalLengthMm[1]}
        value={focalLengthMm}
        onChange={(next) => changeLens({ focalLengthMm: next })}
      />
      <LengthField
        label={t('diopterCalculator.closestFocus', 'Closest focus')}
        min={limits.closestFocusMm[0]}
        max={limits.closestFocusMm[1]}
        value={closestFocusMm}
        onChange={(next) => changeLens({ closestFocusMm: next })}
      />
    </div>
  )
})

interface DiopterFieldProps extends DiopterFieldsProps {
  diopter: PlacedDiopter
  /**
   * The index in setup.diopters, by which an edit finds its entry.
   */
  place: number
  children: React.ReactNode
}

function DiopterField({ diopter, place, setup, change, children }: DiopterFieldProps) {
  const { t } = useTranslation()
  const { small } = useLengths()
  // Entries at other places are passed on as the same objects. The callback doesn't depend on the
  // diopter itself, so it survives a change of its distance.
  const changeIt = useCallback(
    (fields: Partial<PlacedDiopter>) =>
      change(({ diopters }) => ({
        diopters: diopters.map((other, index) => (index === place ? { ...other, ...fields } : other)),
      })),
    [change, place],
  )
  // Kept stable for the memoized StrengthPicker, which can then sit still while the distance
  // slides.
  const changeStrength = useCallback((strength: number) => changeIt({ strength }), [changeIt])
  const front = lensFrontOf(setup)
  // A diopter exactly at the front counts as outside, and one without a distance gets no hint.
  const isInside = diopter.sensorDistanceMm !== null && diopter.sensorDistanceMm < front
  const title = t('diopterCalculator.diopter', 'Diopter')
  return (
    // No legend: WebKit sets one on the line above the grid.
    <fieldset className="diopter-field" aria-label={title}>
      <b aria-hidden>{title}</b>
      {children}
      <StrengthPicker value={diopter.strength} onChange={changeStrength} />
      <LengthField
        size="small"
        label={t('diopterCalculator.fromSensor', 'From the sensor')}
        min={limits.sensorDistanceMm[0]}
        max={limits.sensorDistanceMm[1]}
        value={diopter.sensorDistanceMm}
        onChange={(sensorDistanceMm) => changeIt({ sensorDistanceMm })}
        hint={
          isInside &&
          t('diopterCalculator.frontAt', 'The front of the lens is at {place}', { place: small(front) })
        }
      />
    </fieldset>
  )
}

interface LensBodyProps {
  mount: DiopterSetup['mount']
  /**
   * What was typed, or null for a field left empty, which then shows usualMm as its placeholder.
   */
  lengthMm: DiopterSetup['lensLengthMm']
  /** The estimated length, used until somebody types one. */
  usualMm: number | null
  changeLens: ChangeLens
  /**
   * Either false or the button that places the diopters. With false the memo can skip a render,
   * whereas an element is a new object each time.
   */
  children: React.ReactNode
}

/** What says where the front of the lens is. */
const LensBody = memo(function LensBody({
  mount: lensMount,
  lengthMm,
  usualMm,
  changeLens,
  children,
}: LensBodyProps) {
  const { t } = useTranslation()
  // Passes the mount as a change of the lens, so it takes the same way through withLens as the
  // other figures.
  const chooseMount = useCallback((mount: string) => changeLens({ mount }), [changeLens])
  return (
    <Fold title={t('diopterCalculator.lensBody', 'Mount and length of the lens')}>
      <div className="pair">
        <MountField value={lensMount} onChange={chooseMount} />
        <LengthField
          size="small"
          label={t('diopterCalculator.lensLength', 'Length')}
          min={limits.lensLengthMm[0]}
          max={limits.lensLengthMm[1]}
          value={lengthMm}
          placeholder={t('diopterCalculator.about', 'about {length}', { length: usualMm })}
          onChange={(length) => changeLens({ lensLengthMm: length })}
        />
      </div>
      {children}
    </Fold>
  )
})
