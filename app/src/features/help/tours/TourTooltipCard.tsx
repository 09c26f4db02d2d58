/*
 * Draws the card that explains the current tour step, with its arrow, figure, progress dots and
 * buttons. The tour's state and actions come in as props; the card keeps just its own measured
 * size as state. That size takes two passes: one render fills the element, a layout effect
 * measures it, and the next render places the arrow and the figure by it. A step whose target
 * can't be found shows a fallback text and a plain way on.
 */
import { X } from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { useMascotName } from '@/shared/components/mascot'
import { computeArrowOffset } from '../hooks/tourGeometry'
import { StepIcon } from './StepIcon'
import { StepTypeBadge, stepTypeOf } from './StepTypeBadge'
import { TourMascot } from './TourMascot'
import type { TourState } from './TourProvider'
import { TourText } from './TourText'
import { useCardFocus } from './useCardFocus'
import { firstTour } from './walkthrough'
import './TourTooltipCard.css'

type TourTooltipCardProps = Omit<TourState, 'isActive'>

/** Says what a step is about. It leaves the focus where the person works, so it is no dialog. */
export function TourTooltipCard({
  currentWalkthrough,
  targetRect,
  tooltipSide,
  tooltipPos,
  isNavigating,
  isWaitingForAction,
  actionTimedOut,
  nextStep,
  prevStep,
  skipAction,
  completeWalkthrough,
  skipWalkthrough,
  getCurrentStep,
  getProgress,
}: TourTooltipCardProps) {
  const { t } = useTranslation()
  const { name } = useMascotName(t)
  const card = useRef<HTMLElement>(null)
  const [size, setSize] = useState({ width: 0, height: 0 })
  const step = getCurrentStep()
  // Counts from 1: at step 2 of 5 two dots are lit and Back is shown; Next turns into Done once
  // both numbers are equal.
  const { current, total } = getProgress()
  // Without a dependency list this runs after each render, since a new text can change the card's
  // height. The comparison ends the loop: 0 by 0 becomes, say, 340 by 200, then the next pass
  // measures the same and sets nothing. A layout effect corrects the size before the browser
  // paints.
  useLayoutEffect(() => {
    // With no step there is no element, and both lengths fall back to 0.
    const { offsetWidth: width = 0, offsetHeight: height = 0 } = card.current ?? {}
    if (width !== size.width || height !== size.height) setSize({ width, height })
  })
  useCardFocus(card, step?.id, step?.target)
  // Has to stay below the hooks, which React needs in the same order on every render.
  if (!step || !currentWalkthrough) return null

  const isWelcome = step.kind === 'welcome'
  const isLast = current === total
  // While a page is being opened the target is expected to be absent, so that doesn't count; nor
  // does a step that names no target.
  const isMissing = Boolean(step.target) && !targetRect && !isNavigating
  // A missing target ends the waiting, or else Next would be withheld for an action on an element
  // that isn't there.
  const isWaiting = isWaitingForAction && !isMissing
  const arrow =
    targetRect &&
    computeArrowOffset(tooltipSide, targetRect, tooltipPos.left, tooltipPos.top, {
      tooltipW: size.width,
      tooltipH: size.height,
    })
  const text = (value: string) => <TourText text={value} mascot={name} />
  // The first tour has the figure on each step, others just where the step names a pose.
  const hasFigure = currentWalkthrough.id === firstTour || step.mascot !== undefined

  return (
    <section
      ref={card}
      className="tour-card"
      data-side={targetRect ? tooltipSide : 'none'}
      aria-label={t('help.tour.label', 'Tour: {title}', { title: currentWalkthrough.title })}
      style={{ top: tooltipPos.top, left: tooltipPos.left }}
    >
      {arrow && (
        <i className="tour-arrow" style={arrow.left ? { left: arrow.left - 7 } : { top: arrow.top - 7 }} />
      )}
      {hasFigure && (
        <TourMascot
          step={isWelcome ? { ...step, mascot: step.mascot ?? 'wave' } : step}
          targetRect={targetRect}
          cardBox={size.width ? { ...tooltipPos, ...size } : null}
          isLastStep={isLast}
          isWaitingForAction={isWaiting}
          name={name}
        />
      )}
      <div className="tour-head">
        {!isWelcome && <StepTypeBadge type={stepTypeOf(step)} t={t} />}
        <span className="grow" />
        {!isWelcome && (
          <span className="muted">{t('help.tour.progress', '{current} of {total}', { current, total })}</span>
        )}
        <IconButton
          icon={X}
          size="sm"
          label={t('help.tour.leave', 'Leave the tour')}
          onClick={skipWalkthrough}
        />
      </div>
      <div aria-live="polite" aria-atomic="true">
        <h2>
          {step.icon && <StepIcon name={step.icon} />}
          {isMissing ? t('help.tour.missing', 'This element is not visible') : text(step.title)}
        </h2>
        <p>
          {isMissing
            ? t('help.tour.missingText', 'It appears once there is something to show here. Just go on.')
            : text(step.content)}
        </p>
        {step.tip && !isMissing && <p className="tour-tip">{text(step.tip)}</p>}
      </div>
      <div className="tour-foot">
        {!isWelcome && (
          <span className="tour-dots" aria-hidden="true">
            {Array.from({ length: total }, (_, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
              <i key={index} className={index < current ? 'on' : undefined} />
            ))}
          </span>
        )}
        <span className="grow" />
        {current > 1 && (
          <Button variant="quiet" onClick={prevStep}>
            {t('help.tour.back', 'Back')}
          </Button>
        )}
        {isWaiting ? (
          actionTimedOut && <Button onClick={skipAction}>{t('help.tour.skip', 'Skip this step')}</Button>
        ) : (
          <Button variant="primary" onClick={isLast ? completeWalkthrough : nextStep}>
            {isLast ? t('help.tour.done', 'Done') : t('help.tour.next', 'Next')}
          </Button>
        )}
      </div>
    </section>
  )
}
