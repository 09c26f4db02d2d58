/*
 * Turns the numbers of a setup and its result into localized text or measures. Distances of a
 * setup come in metres and are converted to millimetres first, while lengths of a result are
 * passed on as millimetres. The functions share the formatters at the top of the hook and are kept
 * as one object until the language or the units' functions change.
 */
import { useMemo } from 'react'
import type { DofResult } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { useLengths } from '../kit'
import type { DofSetup, LensSetup } from './dofSetup'
import { farthest } from './rings/ringMarks'

/**
 * With minimum and maximum alike, trailing zeros stay: 40 becomes 40.0 where the locale writes a
 * point.
 */
const oneDecimal = { minimumFractionDigits: 1, maximumFractionDigits: 1 }
const threeDecimals = { minimumFractionDigits: 3, maximumFractionDigits: 3 }
const endless = Number.POSITIVE_INFINITY

/** Words for a setup and what comes of it, in the chosen units. */
export function useDofTexts() {
  const { t, locale } = useTranslation()
  const { measure, text } = useLengths()
  return useMemo(() => {
    const number = (value: number, maximumFractionDigits = 1) =>
      numberFormat(locale, { maximumFractionDigits }).format(value)
    // From farthest on a focus counts as infinite. Below that, 3 m becomes 3000.
    const distance = (metres: number) => (metres >= farthest ? endless : metres * 1000)
    const lens = ({ focalLength, aperture }: LensSetup) =>
      `${number(focalLength)} mm, T${number(aperture, 2)}`
    // The percent style multiplies by 100, so 37 has to go in as 0.37 to read 37%.
    const percent = (value: number) => numberFormat(locale, { style: 'percent' }).format(value / 100)
    /** A length for sentences, where "1.5 in in front" would be hard to read. */
    const short = (mm: number) => text(mm).replace(/ in$/, '″')
    return {
      number,
      coc: (mm: number) => numberFormat(locale, threeDecimals).format(mm),
      lens,
      focus: (metres: number) => measure(distance(metres)),
      /** "50 mm, T2.8 at 3.00 m" */
      setup: (setup: DofSetup) =>
        t('dof.setupAt', '{lens} at {distance}', {
          lens: lens(setup),
          distance: text(distance(setup.focusDistance)),
        }),
      /** What two compared setups have in common. */
      common: ({ camera, focusDistance }: DofSetup) =>
        [camera, t('dof.focusAt', 'Focus {distance}', { distance: text(distance(focusDistance)) })]
          .filter(Boolean)
          .join(', '),
      /** A limit of what is sharp, written finer while that is little. */
      limit: ({ exact }: DofResult, mm: number) => measure(mm, exact.total < 99.5 ? 3 : undefined),
      // An infinite far limit leaves no depth behind to write, so the sentence names the near
      // limit instead.
      shares: ({ exact }: DofResult) =>
        Number.isFinite(exact.far)
          ? t('dof.shares', '{front} in front, {rear} behind', {
              front: short(exact.front),
              rear: short(exact.rear),
            })
          : t('dof.allBehind', 'Everything from {near} on', { near: short(exact.near) }),
      frontShare: ({ exact }: DofResult) =>
        t('dof.frontShare', '{share} in front', { share: percent(exact.frontPercent) }),
      rearShare: ({ exact }: DofResult) =>
        t('dof.rearShare', '{share} behind', { share: percent(exact.rearPercent) }),
      angles: ({ exact }: DofResult) =>
        [exact.hFovDegrees, exact.vFovDegrees]
          .map((angle) => `${numberFormat(locale, oneDecimal).format(angle)}°`)
          .join(' × '),
      // A loss below 0.1 gets a second decimal, as 0.04 would otherwise be rounded to 0.
      lost: ({ stopsLoss }: DofResult) =>
        t('dof.stops', '{count} stop', { count: number(stopsLoss, stopsLoss < 0.1 ? 2 : 1) }),
      // Written as a ratio with 1 on the smaller side: 2 gives 2:1, 0.25 gives 1:4, 0.15 gives
      // 1:6.7 and 0.02 gives 1:50. From 0.0001 down it is a dash, which also keeps zero out of the
      // division.
      magnification: ({ magnification }: DofResult) => {
        if (magnification >= 1) return `${number(magnification)}:1`
        if (magnification > 0.0001) return `1:${number(1 / magnification, magnification > 0.1 ? 1 : 0)}`
        return '–'
      },
    }
  }, [t, locale, measure, text])
}
