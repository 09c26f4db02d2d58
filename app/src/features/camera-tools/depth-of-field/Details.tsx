/*
 * Shows the secondary figures of a depth of field result as a row of captioned cells. The numbers
 * come ready in result, and this code only formats them and puts a dash where one has no meaning.
 */
import { memo } from 'react'
import type { DofResult } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import { useLengths } from '../kit'
import { useDofTexts } from './useDofTexts'

/** The figures behind the answer. They follow once a ring rests. */
export const Details = memo(function Details({ result }: { result: DofResult }) {
  const { t } = useTranslation()
  const { text } = useLengths()
  const texts = useDofTexts()
  // The raw hyperfocal is multiplied by 1000 for text, so 12.5 goes in as 12500, whereas Short
  // passes lengths from exact on unscaled. Too close a subject blanks only the lost light.
  const { exact, rawHyperfocal, isTooClose } = result
  return (
    <Slate className="ui-card details">
      <SlateCell caption={t('dof.hyperfocal', 'Hyperfocal')}>{text(rawHyperfocal * 1000)}</SlateCell>
      <SlateCell caption={t('dof.angle', 'Angle of view')}>
        {exact.hFovDegrees ? texts.angles(result) : '–'}
      </SlateCell>
      <SlateCell caption={t('dof.magnification', 'Magnification')}>{texts.magnification(result)}</SlateCell>
      <SlateCell caption={t('dof.lightLost', 'Light lost')}>
        {isTooClose ? '–' : texts.lost(result)}
      </SlateCell>
      <SlateCell caption={t('dof.coc', 'Circle of confusion')}>{texts.coc(exact.coc)} mm</SlateCell>
    </Slate>
  )
})
