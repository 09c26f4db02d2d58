/*
 * Shows the running time, frames, feet and meters of one length of film as four fields that can
 * all be typed in. The setup stores just the measure typed last and its value; lengthOf derives
 * the others on each render. Typing in another field makes that one the source.
 */
import type { CSSProperties } from 'react'
import { type FilmMeasure, readRunningTime, roundDown, runningTime } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { numberFormat } from '@/shared/utils/numberFormat'
import { readNumber } from '@/shared/utils/readAmount'
import { NumberField, type NumberFieldProps } from '../kit'
import { type FilmSetup, lengthOf, measureLimits } from './filmSetup'
import { useFilmTexts } from './useFilmTexts'
import './FilmValues.css'

/** "8,533", "8.533" and "8 533" are the same number of frames. */
const readFrames = (text: string) =>
  /^\d{1,3}(?:[.,\s'’]\d{3})+$|^\d+$/.test(text.trim()) ? Number(text.replace(/\D/g, '')) : undefined

/**
 * Time and frames have no entry, so roundDown gets undefined as its number of decimals for them.
 */
const decimals: Partial<Record<FilmMeasure, number>> = { feet: 1, meters: 1 }

interface FilmValuesProps {
  setup: FilmSetup
  change: (fields: Partial<FilmSetup>) => void
}

/** Time, frames, feet and metres: each can be typed, and gives the other three. */
export function FilmValues({ setup, change }: FilmValuesProps) {
  const { locale } = useTranslation()
  const { measureNames } = useFilmTexts()
  // Null while the frame rate or the typed value is empty; the three derived fields are then empty
  // too.
  const length = lengthOf(setup)
  // The order of these keys is the order of the fields on the page.
  const notation: Record<FilmMeasure, Partial<NumberFieldProps>> = {
    seconds: {
      unit: (length?.seconds ?? 0) >= 3600 ? 'h' : 'min',
      read: readRunningTime,
      write: runningTime,
    },
    frames: {
      read: readFrames,
      // Groups the digits as the locale does, so readFrames has to accept those separators when
      // the text is edited.
      write: (frames) => numberFormat(locale).format(frames),
      inputMode: 'numeric',
    },
    // A large roll has "1,000 ft".
    feet: { unit: 'ft', read: (text) => readNumber(text, locale) },
    meters: { unit: 'm', read: (text) => readNumber(text, locale) },
  }
  return (
    <div className="film-values">
      {(Object.keys(notation) as FilmMeasure[]).map((measure) => {
        const isTyped = measure === setup.measure
        const shown = length && roundDown(length[measure], decimals[measure])
        // The typed field shows the stored value itself. If it showed the derived one, rounding
        // down could change a number under the user's hands.
        const value = isTyped ? setup.value : shown
        const { write = String } = notation[measure]
        // Gives the style sheet the length of the written value, with 6 as the least: "8,533"
        // counts as 6 and "1,234,567" as 9. An empty field is measured as 0.
        const letters = { '--letters': Math.max(6, write(value ?? 0).length) } as CSSProperties
        return (
          <div key={measure} className={classNames(isTyped && 'is-typed')} style={letters}>
            <NumberField
              label={measureNames[measure]}
              min={measureLimits[measure][0]}
              max={measureLimits[measure][1]}
              {...notation[measure]}
              value={value}
              onChange={(typed) => change({ measure, value: typed })}
            />
          </div>
        )
      })}
    </div>
  )
}
