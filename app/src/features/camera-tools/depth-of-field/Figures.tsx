/*
 * Shows a calculated result in one of two forms: a refusal with the distance from which focusing
 * is possible, or the sharp depth with its shares, a note on diffraction where it applies, and the
 * near and far limits. It calculates nothing itself and only passes the figures through the shared
 * formatters.
 */
import { TriangleAlert } from 'lucide-react'
import type { DofResult } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { Answer, ResultCard, ResultCards, useLengths } from '../kit'
import { useDofTexts } from './useDofTexts'

/** How much is sharp, and from where to where. */
export function Figures({ result }: { result: DofResult }) {
  const { t } = useTranslation()
  const { measure, units } = useLengths()
  const texts = useDofTexts()
  const { exact, isTooClose, isDiffractionLimited } = result
  // Comes after the hooks, which have to run in the same order for both forms: the same component
  // can go from one to the other while a ring is turned. Returning here also keeps the depth and
  // limits of an impossible focus from being shown.
  if (isTooClose) {
    return (
      <div className="figures has-words">
        <Answer verdict="bad" value={t('dof.tooClose', 'Too close for this lens')} />
        <p className="secondary">
          {t('dof.tooCloseText', 'It can focus from {distance} on, and real lenses only further away.', {
            distance: `${texts.number(result.effectiveFocalLength)} mm`,
          })}
        </p>
      </div>
    )
  }
  return (
    <div className={classNames('figures', units)}>
      <Answer label={t('dof.sharp', 'Sharp')} {...measure(exact.total)}>
        {texts.shares(result)}
      </Answer>
      {isDiffractionLimited && (
        <p className="diffraction">
          <TriangleAlert aria-hidden="true" />
          {t('dof.diffraction', 'Softened by diffraction past T{stop}', {
            stop: texts.number(exact.softFromStop),
          })}
        </p>
      )}
      <ResultCards>
        <ResultCard title={t('dof.from', 'From')} {...texts.limit(result, exact.near)} />
        <ResultCard title={t('dof.to', 'To')} {...texts.limit(result, exact.far)} />
      </ResultCards>
    </div>
  )
}
