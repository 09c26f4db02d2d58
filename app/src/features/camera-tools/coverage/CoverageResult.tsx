/*
 * Answers whether the chosen lens covers the sensor, with the spare or missing millimetres, the
 * two circle sizes and a drawing. Its figures are derived from setup on each render, so it holds
 * no state. What is still unknown decides which hint stands in place of the verdict.
 */
import { useTranslation } from '@/i18n'
import { Answer, ResultCard, ResultCards } from '../kit'
import { CoverageDrawing } from './CoverageDrawing'
import { type CoverageSetup, coverageOf, sensorCircleOf } from './coverageSetup'
import { useCoverageTexts, verdictOf } from './useCoverageTexts'
import './CoverageResult.css'

export function CoverageResult({ setup }: { setup: CoverageSetup }) {
  const { t } = useTranslation()
  const { verdicts, difference, mm } = useCoverageTexts()
  const needed = sensorCircleOf(setup)
  // Null if either the sensor or the circle is unknown. The check of needed comes first, so
  // further down a null can only mean that the image circle is missing, and the hint asks for a
  // lens.
  const coverage = coverageOf(setup)
  if (!needed) return <Answer>{t('lensCoverage.noSensor', 'Type width and height of the sensor')}</Answer>
  return (
    <div className="coverage-result">
      <div>
        {coverage ? (
          <Answer value={verdicts[coverage.level]} verdict={verdictOf[coverage.level]}>
            {difference(coverage.spareMm)}
          </Answer>
        ) : (
          <Answer>{t('lensCoverage.noLens', 'Choose a lens, or type its image circle')}</Answer>
        )}
        <ResultCards>
          {setup.imageCircleMm && (
            <ResultCard
              title={t('lensCoverage.imageCircle', 'Image circle')}
              value={mm(setup.imageCircleMm)}
              unit="mm"
            />
          )}
          <ResultCard title={t('lensCoverage.diagonal', 'Sensor diagonal')} value={mm(needed)} unit="mm" />
        </ResultCards>
      </div>
      <CoverageDrawing {...setup} />
    </div>
  )
}
