/*
 * Turns a setup into the answer of the shimming guide. `adviseOn` either refuses the setup, and
 * then a hint says what to type or move, or gives advice, which `ShimAnswer` puts into words above
 * the sketch and the result cards. The texts take magnitudes, so the direction of an error shows
 * only in the words around the number.
 */
import { flangeToleranceMm, roundedUp, type ShimAdvice } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { Answer, ResultCard, ResultCards, useLengths } from '../kit'
import { ShimSketch } from './ShimSketch'
import { adviseOn, type ShimSetup } from './shimSetup'
import { useShimTexts } from './useShimTexts'
import './ShimResult.css'

/** Mounts are seldom that far off; adapters and worn shims are. */
const suspiciousMm = 0.5

export function ShimResult({ setup }: { setup: ShimSetup }) {
  const { t } = useTranslation()
  const { text, units } = useLengths()
  const { error } = useShimTexts()
  const advice = adviseOn(setup)
  if (!advice.ok) {
    // Rounded up, as the distance shown has to be accepted when typed: 28 mm give 112 mm, shown as
    // 0.12 m, while 0.11 m would be refused again. Without a focal length the sum is 0.
    const least = { distance: text(roundedUp(4 * (setup.focalLengthMm ?? 0), units)) }
    // The keys are the codes that `adviseOn` can refuse with, so a new code needs its text here.
    const hints = {
      missingInputs: t(
        'shims.missing',
        'Type the focal length, the distance of the chart and what the scale reads',
      ),
      chartTooClose: t(
        'shims.chartTooClose',
        'Put the chart at {distance} or farther: four focal lengths',
        least,
      ),
      scaleTooClose: t(
        'shims.scaleTooClose',
        'The scale has to read {distance} or more: four focal lengths',
        least,
      ),
    }
    return (
      <>
        <Answer>{hints[advice.code]}</Answer>
        <ShimSketch mount={setup.mount} errorMm={0} />
      </>
    )
  }
  // The sign picks the title, as `error` drops it. A chart at 2000 mm that reads 2100 gives about
  // +0.07: too long.
  const isLong = advice.ffdErrorMm > 0
  return (
    <>
      <ShimAnswer advice={advice} />
      {Math.abs(advice.ffdErrorMm) >= suspiciousMm && (
        <Notice tone="warning">{t('shims.checkMount', 'Check mount and adapter first')}</Notice>
      )}
      <ShimSketch mount={setup.mount} errorMm={advice.ffdErrorMm} />
      <ResultCards>
        <ResultCard
          title={
            isLong ? t('shims.tooLong', 'Flange too long by') : t('shims.tooShort', 'Flange too short by')
          }
          {...error(advice.ffdErrorMm)}
        />
        <ResultCard title={t('shims.tolerance', 'Tolerance')} {...error(flangeToleranceMm)} />
      </ResultCards>
    </>
  )
}

function ShimAnswer({ advice }: { advice: ShimAdvice }) {
  const { t } = useTranslation()
  const { thickness, whatToDo } = useShimTexts()
  if (advice.severity === 'ok') {
    return (
      <Answer value={t('shims.none', 'No shimming needed')} verdict="good">
        {t('shims.noneWhy', 'The difference is smaller than one can measure')}
      </Answer>
    )
  }
  // `thickness` keeps a sign, so this counts on `correctionMm` being a magnitude; `whatToDo`
  // supplies the direction.
  const amount = thickness(advice.correctionMm)
  if (advice.severity === 'borderline') {
    return (
      <Answer value={t('shims.within', 'Within tolerance')} verdict="good">
        {t('shims.optional', '{action} {amount} if you want it exact', {
          action: whatToDo(advice),
          amount: `${amount.value} ${amount.unit}`,
        })}
      </Answer>
    )
  }
  // The remaining case has to be shimmed. Thicknesses serve as keys, so each may stand in the plan
  // only once. The unit follows once, at the end.
  return (
    <>
      <Answer label={whatToDo(advice)} {...amount} />
      <ul className="shim-plan">
        {advice.shimPlan.map(({ thicknessMm, count }) => (
          <li key={thicknessMm}>
            {count} <i>×</i> {thickness(thicknessMm).value}
          </li>
        ))}
        <li className="unit">{amount.unit}</li>
      </ul>
    </>
  )
}
