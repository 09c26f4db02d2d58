import type { OpenDay } from './useOffloadDay'
import type { WizardStep } from './useWizardStateMachine'

export interface StepProps {
  offload: OpenDay
  /** Answers whether that step may be entered. */
  goTo: (step: WizardStep) => boolean
}
