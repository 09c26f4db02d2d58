/*
 * Gives a function that puts a step's problem into words in the current language, each with a hint
 * at what to do. Every `StepProblem` needs an entry here, as the text is looked up by its key.
 */
import { useTranslation } from '@/i18n'
import type { StepProblem } from './logic/checkSteps'

export function useProblemText(): (problem: StepProblem) => string {
  const { t } = useTranslation()
  return (problem) =>
    ({
      unknown: t('workflowEditor.problems.unknown', 'This version doesn’t have this tool. Remove the step.'),
      ring: t('workflowEditor.problems.ring', 'Its results come back to itself. Part two steps.'),
      kind: t('workflowEditor.problems.kind', 'It can’t work on what the step before it makes.'),
      locked: t(
        'workflowEditor.problems.locked',
        'The step before it locks the file. Move that one to the end.',
      ),
      options: t('workflowEditor.problems.options', 'Something is still to be filled in.'),
    })[problem]
}
