/*
 * Gives the film components their translated names for films and measures, and one way to write
 * footage in the user's units. Footage is rounded down before it is formatted, so a roll isn't
 * said to hold more than it does.
 */
import { type FilmId, type FilmMeasure, millimetres, roundDown } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { useUnits } from '../kit'

export function useFilmTexts() {
  const { t, locale } = useTranslation()
  // Serves as the text after the number and as the key into millimetres, so both have to stay the
  // same word.
  const unit = useUnits() === 'metric' ? 'm' : 'ft'
  const filmNames: Readonly<Record<FilmId, string>> = {
    '35-4': t('filmLength.film35x4', '35 mm, 4-perf'),
    '35-3': t('filmLength.film35x3', '35 mm, 3-perf'),
    '35-2': t('filmLength.film35x2', '35 mm, 2-perf'),
    '16': t('filmLength.film16', '16 mm and Super 16'),
    super8: t('filmLength.filmSuper8', 'Super 8'),
    '65-5': t('filmLength.film65x5', '65 mm, 5-perf'),
    '65-15': t('filmLength.film65x15', '65 mm, 15-perf (IMAX)'),
  }
  const measureNames: Readonly<Record<FilmMeasure, string>> = {
    seconds: t('filmLength.time', 'Time'),
    frames: t('filmLength.frames', 'Frames'),
    feet: t('filmLength.feet', 'Feet'),
    meters: t('filmLength.meters', 'Meters'),
  }
  /** Footage has no inches: "130 ft" or "39.6 m". */
  const footage = (mm: number) =>
    `${numberFormat(locale, { maximumFractionDigits: 1 }).format(roundDown(mm / millimetres[unit], 1))} ${unit}`
  return { filmNames, measureNames, footage, unit } as const
}
