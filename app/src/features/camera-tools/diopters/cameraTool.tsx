/*
 * Describes the diopter calculator as a camera tool, with its path, order, picture and a card
 * hook. The hook puts the last setup through answerDiopters and shows the lens, its diopters and
 * the subject's distance from the sensor, or an introduction when there is no answer to show.
 */
import { useTranslation } from '@/i18n'
import { type CameraTool, lastSetupOf, useLengths } from '../kit'
import { answerDiopters, diopterTool } from './diopterSetup'
import { strengthText } from './diopterTexts'

function useCard() {
  const { t } = useTranslation()
  const { text } = useLengths()
  const name = t('diopterCalculator.title', 'Diopters')
  const last = lastSetupOf(diopterTool)
  const answer = last && answerDiopters(last)
  // answerDiopters reports an empty focal length as a problem, so below this line focalLengthMm is
  // a number.
  if (!answer || 'problem' in answer)
    return { name, detail: t('diopterCalculator.what', 'How near a lens gets with close-up glass') }
  // Strengths 1 and 0.5 give "+1 +½"; without diopters this is empty and the card names the lens
  // alone.
  const stack = last.diopters.map(({ strength }) => strengthText(strength)).join(' ')
  const lens = `${last.focalLengthMm} mm`
  return {
    name,
    detail: stack
      ? t('diopterCalculator.lensWith', '{lens} with {diopters}', { lens, diopters: stack })
      : lens,
    result: text(answer.close.subjectFromSensorMm),
  }
}

function Picture() {
  return (
    <>
      <path className="line" d="M40 66h262" />
      <path className="solid" d="M28 42h38v48H28z" />
      <path className="ink" d="M84 34q16 32 0 64M84 34q-12 32 0 64" />
      <path className="now" d="M104 36q12 30 0 60M104 36v60" />
      <path className="faint" d="M196 82h106v12H196z" />
      <path className="solid" d="M150 44h82v12h-82z" />
    </>
  )
}

export const cameraTool: CameraTool = { path: '/tools/diopter-calculator', order: 40, Picture, useCard }
