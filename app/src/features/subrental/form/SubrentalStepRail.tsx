/*
 * Draws the numbered rail of steps and the Back and Next buttons below a step. Neither keeps state
 * of its own: the active step and the marks come in as props, and a click is handed back through a
 * callback. The one thing done beyond drawing is scrolling the active step into view.
 */
import { Check, ChevronLeft, ChevronRight } from 'lucide-react'
import { useLayoutEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import type { StepId, SubrentalFormStep } from './steps'

interface SubrentalStepRailProps {
  steps: readonly SubrentalFormStep[]
  /**
   * Counts from 0, while the rail shows numbers from 1.
   */
  activeIndex: number
  /**
   * May share ids with completedStepIds; the fault wins then.
   */
  erroredStepIds: readonly StepId[]
  completedStepIds: readonly StepId[]
  onGoTo: (index: number) => void
  /** What each step says already, such as the name of the renter. */
  facts?: Partial<Record<StepId, string>>
}

/** The parts of the form, with how far each is. */
export function SubrentalStepRail({
  steps,
  activeIndex,
  erroredStepIds,
  completedStepIds,
  onGoTo,
  facts = {},
}: SubrentalStepRailProps) {
  const { t } = useTranslation()
  const rail = useRef<HTMLElement>(null)
  // On phones the last ones stand beyond the edge. Not with each letter: it has the whole form laid out at once.
  useLayoutEffect(() => {
    // The buttons are the nav's direct children in the order of the steps, so the index finds the
    // right one. Another child before them would shift it. With 'nearest' nothing moves if the
    // button is in full view already.
    rail.current?.children[activeIndex]?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }, [activeIndex])
  return (
    <nav ref={rail} className="subrental-steps" aria-label={t('subrentals.form.steps', 'Form steps')}>
      {steps.map(({ id, labelKey, fallback }, index) => {
        const hasFault = erroredStepIds.includes(id)
        // A step that has a fault gets no check mark, even if it counts as completed.
        const isDone = !hasFault && completedStepIds.includes(id)
        return (
          <button
            key={id}
            type="button"
            aria-current={index === activeIndex ? 'step' : undefined}
            className={classNames(hasFault && 'has-fault', isDone && 'is-done')}
            onClick={() => onGoTo(index)}
          >
            <span className="number">{isDone ? <Check aria-hidden="true" /> : index + 1}</span>
            <span className="text">
              {t(labelKey, fallback)}
              {facts[id] && <small className="clip">{facts[id]}</small>}
            </span>
          </button>
        )
      })}
    </nav>
  )
}

interface SubrentalStepNavProps {
  isFirst: boolean
  isLast: boolean
  onBack: () => void
  onNext: () => void
}

/**
 * Back is left out on the first step and Next on the last, so neither callback can lead beyond the
 * ends from here.
 */
export function SubrentalStepNav({ isFirst, isLast, onBack, onNext }: SubrentalStepNavProps) {
  const { t } = useTranslation()
  return (
    <div className="subrental-step-nav">
      {!isFirst && (
        <Button icon={ChevronLeft} onClick={onBack}>
          {t('subrentals.form.back', 'Back')}
        </Button>
      )}
      <span className="grow" />
      {!isLast && (
        <Button onClick={onNext}>
          {t('subrentals.form.next', 'Next')}
          <ChevronRight />
        </Button>
      )}
    </div>
  )
}
