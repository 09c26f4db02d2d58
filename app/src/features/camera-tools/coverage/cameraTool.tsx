/*
 * Describes this tool for an overview of camera tools: its path, place, picture and a card text.
 * The card sums up the last setup with its verdict if that setup can be rated, and otherwise says
 * what the tool is for.
 */
import { useTranslation } from '@/i18n'
import { type CameraTool, lastSetupOf } from '../kit'
import { coverageOf, coverageTool } from './coverageSetup'
import { useCoverageTexts } from './useCoverageTexts'

function useCard() {
  const { t } = useTranslation()
  const { verdicts, mm } = useCoverageTexts()
  const name = t('navigation.pages.lensCoverage', 'Lens Coverage')
  const last = lastSetupOf(coverageTool)
  const coverage = last && coverageOf(last)
  // Covers three cases at once: no last setup, no sensor size or no image circle. Below this line
  // the sizes are known, so the fallbacks to 0 only satisfy the types.
  if (!coverage) return { name, detail: t('lensCoverage.what', 'Whether a lens fills the sensor') }
  const sensor = last.mode || `${mm(last.widthMm ?? 0)} × ${mm(last.heightMm ?? 0)} mm`
  return {
    name,
    detail: t('lensCoverage.on', '{lens} on {sensor}', {
      lens: last.lens || `${mm(last.imageCircleMm ?? 0)} mm`,
      sensor,
    }),
    result: verdicts[coverage.level],
  }
}

/**
 * The frame is 94 by 66 around the circle's centre at 160, 66. Its corners lie about 57.4 from
 * there, just inside the radius of 58.
 */
function Picture() {
  return (
    <>
      <circle className="tint" cx="160" cy="66" r="58" />
      <circle className="ink" cx="160" cy="66" r="58" />
      <path className="paper" d="M113 33h94v66h-94z" />
      <path className="ink" d="M113 33h94v66h-94z" />
      <path className="now" d="m113 33 94 66" />
    </>
  )
}

export const cameraTool: CameraTool = { path: '/tools/lens-coverage', order: 30, Picture, useCard }
