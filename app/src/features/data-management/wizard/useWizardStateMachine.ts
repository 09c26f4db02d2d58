import { useEffect, useRef, useState } from 'react'

export const wizardSteps = [
  'data-project',
  'shooting-day',
  'folder-structure',
  'review',
  'drives',
  'create',
  'transfer',
] as const
export type WizardStep = (typeof wizardSteps)[number]

interface WizardOptions {
  initialStep?: string | null
  /** Whether a step may be entered. */
  guards?: Partial<Record<WizardStep, () => boolean>>
  onAnnounce?: (message: string) => void
}

const placeOf = (id: string) => (wizardSteps as readonly string[]).indexOf(id)

/** The way from a production to copied cards: back at any time, forward as far as all on the way allows. */
export function useWizardStateMachine({ initialStep, guards = {}, onAnnounce }: WizardOptions = {}) {
  const [step, setStep] = useState<WizardStep>(
    () => wizardSteps[placeOf(initialStep ?? '')] ?? wizardSteps[0] ?? 'data-project',
  )
  const latest = useRef({ guards, onAnnounce })
  useEffect(() => {
    latest.current = { guards, onAnnounce }
  })
  const stepIndex = placeOf(step)

  const isOpen = (id: string, asked: NonNullable<WizardOptions['guards']>): boolean => {
    const target = placeOf(id)
    if (target < 0) return false
    return wizardSteps.slice(stepIndex + 1, target + 1).every((between) => asked[between]?.() ?? true)
  }
  function goToStep(id: string): boolean {
    // Whoever waited for a drive asks with what is true by now.
    if (!isOpen(id, latest.current.guards)) return false
    const target = placeOf(id)
    if (target === stepIndex) return true
    setStep(id as WizardStep)
    latest.current.onAnnounce?.(`Step ${target + 1} of ${wizardSteps.length}: ${id}`)
    return true
  }
  const goBy = (count: number) => {
    const id = wizardSteps[stepIndex + count]
    return id ? goToStep(id) : false
  }
  return {
    step,
    stepIndex,
    steps: wizardSteps,
    goToStep,
    next: () => goBy(1),
    previous: () => goBy(-1),
    canAdvanceTo: (id: string) => isOpen(id, guards),
    isFirst: stepIndex === 0,
    isLast: stepIndex === wizardSteps.length - 1,
  }
}
