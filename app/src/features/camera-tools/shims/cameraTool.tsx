/*
 * Describes the shimming guide for a list of tools: a picture, and a card that sums up the last
 * setup. The card runs the same `adviseOn` as the page, so both come to the same advice.
 */
import { useTranslation } from '@/i18n'
import { type CameraTool, lastSetupOf, useLengths } from '../kit'
import { adviseOn, shimTool } from './shimSetup'
import { useShimTexts } from './useShimTexts'

function useCard() {
  const { t } = useTranslation()
  const { text } = useLengths()
  const { thickness } = useShimTexts()
  const name = t('shims.title', 'Shimming Guide')
  const last = lastSetupOf(shimTool)
  const advice = last && adviseOn(last)
  // Without a last setup, or with one that gives no advice, the card says what the tool is for.
  // The hooks stand above this return, as React needs them in the same order each time.
  if (!last || !advice?.ok)
    return { name, detail: t('shims.what', 'Which shim a mount needs, from one look at a chart') }
  const { value, unit } = thickness(advice.correctionMm)
  // The sign tells what to do with the shims, not which way the flange is off: a flange 0.07 mm
  // too long gives "−0.07 mm".
  const sign = advice.direction === 'remove' ? '−' : '+'
  return {
    name,
    detail: t('shims.chartAt', '{lens} mm, chart at {distance}', {
      lens: last.focalLengthMm ?? 0,
      distance: text(last.chartDistanceMm ?? 0),
    }),
    result: advice.severity === 'shim' ? `${sign}${value} ${unit}` : t('shims.fits', 'Fits'),
  }
}

function Picture() {
  return (
    <>
      <path className="solid" d="M60 20h72v92H60z" />
      <path className="paper" d="M60 44h40v44H60z" />
      <path className="line" d="M60 44h40v44H60z" />
      <path className="now" d="M139 20v92M146 20v92" />
      <path className="ink" d="M156 20v92M156 30h84q14 0 14 14v44q0 14-14 14h-84" />
      <path className="line" d="M190 30v72M214 30v72" />
    </>
  )
}

export const cameraTool: CameraTool = { path: '/tools/shimming-guide', order: 60, Picture, useCard }
