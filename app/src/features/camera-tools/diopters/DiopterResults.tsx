/*
 * Calculates the answer for a setup and shows it, or says what stands in the way. A problem ends
 * the rendering early with one sentence. Otherwise the distances from the sensor come first, then
 * a strip that compares the lens alone with the stack, then cards with the remaining figures.
 * Without diopters the strip has one bar and the cards about the glass and the bare lens are left
 * out.
 */
import { useTranslation } from '@/i18n'
import { Answer, ResultCard, ResultCards, useLengths } from '../kit'
import { answerDiopters, type DiopterAnswer, type DiopterSetup, isSizeEstimated } from './diopterSetup'
import { ratioText, strengthText } from './diopterTexts'
import { ReachStrip } from './ReachStrip'

/**
 * Returns a function instead of a text, as hooks have to run on each render, before it is known
 * whether there is a problem.
 */
function useProblemText() {
  const { t } = useTranslation()
  const { small } = useLengths()
  // Extract narrows the answer to its problem variants, so the switch can tell them apart by name.
  return (answer: Extract<DiopterAnswer, { problem: string }>) => {
    switch (answer.problem) {
      case 'focalLength':
        return t('diopterCalculator.noFocalLength', 'Type the focal length')
      case 'closestFocus':
        return t(
          'diopterCalculator.noClosestFocus',
          'Type how near the lens focuses: it is engraved on its scale',
        )
      case 'place':
        return t('diopterCalculator.noPlace', 'Type how far each diopter is from the sensor')
      case 'insideLens':
        // The branch for insideLens also reads atMm, which puts the place of the diopter into the
        // sentence.
        return t('diopterCalculator.insideLens', 'The diopter at {place} would be inside the lens', {
          place: small(answer.atMm),
        })
      case 'tooStrong':
        return t(
          'diopterCalculator.tooStrong',
          'Nothing gets sharp: the diopters are too strong for this lens, or too far in front of it',
        )
    }
  }
}

/** The new reach of a lens, its drawing, and the figures that a crew measures by. */
export function DiopterResults({ setup }: { setup: DiopterSetup }) {
  const { t, locale } = useTranslation()
  const { range } = useLengths()
  const problemText = useProblemText()
  const answer = answerDiopters(setup)
  const { focalLengthMm, closestFocusMm, diopters } = setup
  // The null checks also tell the compiler that both figures are numbers from here on. Without a
  // problem to name, the answer is left empty.
  if ('problem' in answer || focalLengthMm === null || closestFocusMm === null)
    return <Answer>{'problem' in answer && problemText(answer)}</Answer>

  const { close, far, magnification } = answer
  // Measured from the foremost diopter rather than the sensor, so it is shown only when there is a
  // diopter.
  const glass = range(close.subjectFromFrontDiopterMm, far.subjectFromFrontDiopterMm)
  const alone = t('diopterCalculator.alone', '{lens} alone', { lens: `${focalLengthMm} mm` })
  // Joins the strengths in the order of the setup, for the label of the second bar.
  const stack = diopters.map(({ strength }) => strengthText(strength)).join(' ')
  return (
    <>
      <Answer {...range(close.subjectFromSensorMm, far.subjectFromSensorMm)}>
        {t('diopterCalculator.fromSensor', 'From the sensor')}
      </Answer>
      <ReachStrip
        without={{ label: alone, fromMm: closestFocusMm, toMm: Number.POSITIVE_INFINITY }}
        with={
          diopters.length
            ? {
                label: t('diopterCalculator.with', 'With {diopters}', { diopters: stack }),
                fromMm: close.subjectFromSensorMm,
                toMm: far.subjectFromSensorMm,
              }
            : undefined
        }
      />
      <ResultCards>
        {diopters.length > 0 && (
          <ResultCard title={t('diopterCalculator.fromGlass', 'From the glass')} {...glass} />
        )}
        <ResultCard
          title={t('diopterCalculator.largest', 'Largest picture')}
          value={ratioText(magnification.ratio, locale)}
          detail={
            isSizeEstimated(setup, close.lensPositionMm)
              ? t('diopterCalculator.estimate', 'An estimate')
              : undefined
          }
        />
        {diopters.length > 0 && (
          <ResultCard
            title={t('diopterCalculator.without', 'Without diopter')}
            value={ratioText(magnification.lensOnly, locale)}
            isExtra
          />
        )}
      </ResultCards>
    </>
  )
}
