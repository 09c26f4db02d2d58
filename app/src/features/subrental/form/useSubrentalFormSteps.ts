import { useState } from 'react'
import { type SubrentalFormStep, subrentalFormSteps as steps } from './steps'

interface FormStepsOptions {
  /** Fields whose faults are shown. */
  validationErrors: readonly string[]
  /** All that are not right yet, also before somebody tried to save. */
  outstandingErrors?: readonly string[]
  initialIndex?: number
}

const clamped = (index: number) =>
  Number.isFinite(index) ? Math.min(steps.length - 1, Math.max(0, Math.trunc(index))) : 0

const owns = (fields: SubrentalFormStep['errorFields'], errors: readonly string[]) =>
  fields.some((field) => errors.includes(field))

/** Where somebody is in the form, and which of its steps are done. */
export function useSubrentalFormSteps({
  validationErrors,
  outstandingErrors = validationErrors,
  initialIndex = 0,
}: FormStepsOptions) {
  const [activeIndex, setActiveIndex] = useState(() => clamped(initialIndex))
  const activeStep = steps[activeIndex] as SubrentalFormStep
  const idsOf = (fits: (step: SubrentalFormStep) => boolean) => steps.filter(fits).map(({ id }) => id)
  const goTo = (index: number) => setActiveIndex(clamped(index))
  return {
    steps,
    activeIndex,
    activeStep,
    activeStepId: activeStep.id,
    isFirst: activeIndex === 0,
    isLast: activeIndex === steps.length - 1,
    erroredStepIds: idsOf(({ errorFields }) => owns(errorFields, validationErrors)),
    completedStepIds: idsOf(
      ({ requiredFields }) => requiredFields.length > 0 && !owns(requiredFields, outstandingErrors),
    ),
    goTo,
    next: () => goTo(activeIndex + 1),
    back: () => goTo(activeIndex - 1),
    /** Answers whether a step has one of them. */
    goToFirstError: (errors: readonly string[]): boolean => {
      const index = steps.findIndex(({ errorFields }) => owns(errorFields, errors))
      if (index >= 0) setActiveIndex(index)
      return index >= 0
    },
  }
}
