/*
 * Runs the edited rule alone against the open project and renders the result as a single text. The
 * outcomes are tried in a fixed order: an error, conditions that do not hold, gear that leaves the
 * list, no effect, and last the gear that is asked for.
 */
import { useDeferredValue, useMemo } from 'react'
import { type AutoGearRule, failureText } from '@/data/auto-gear'
import { useTranslation } from '@/i18n'
import { formatQuantity } from '@/shared/utils/quantity'
import { ruleOutcomes, sumGear } from '../ruleOutcomes'
import { useRuleRun } from '../useAutoGearGeneration'

/** What a rule that is being edited asks for in the open project. */
export function RulePreview({ rule, projectId }: { rule: AutoGearRule; projectId: string }) {
  const { t } = useTranslation()
  const run = useRuleRun(projectId)
  // Lets React draw the typing first and run the rule afterwards; the preview may lag behind the
  // editor for a moment.
  const settled = useDeferredValue(rule)
  // The rule is run as enabled, so one that is switched off can be previewed too.
  const generation = useMemo(() => run([{ ...settled, enabled: true }]), [run, settled])
  if (!generation) return null
  // Looks up the id of `settled`, since the generation was made from that and not from the newer
  // `rule`.
  const gear = ruleOutcomes(generation).get(settled.id)?.gear ?? []
  const leaving = sumGear(generation.removedRows.map(({ item }) => ({ name: item.name, qty: item.quantity })))
  const textOf = (list: typeof gear) =>
    list.map(({ name, quantity }) => `${formatQuantity(quantity)}× ${name}`).join(', ')
  // Just one rule was run, so the first entry can only be about this one; it is undefined if the
  // rule fired.
  const [unfired] = generation.evaluation.unfiredRules
  if (unfired?.reason === 'error') return failureText(t, settled, unfired.errorMessage)
  if (unfired?.reason === 'noMatch')
    return t('autoGear.editor.previewNoMatch', 'In this project the conditions do not hold.')
  // Comes before the check for added gear, so a rule that takes rows away is not reported as
  // changing nothing.
  if (leaving.length)
    return t('autoGear.editor.previewLeaving', 'Leaves the gear list: {gear}', { gear: textOf(leaving) })
  if (!gear.length) return t('autoGear.editor.previewNothing', 'In this project it changes nothing.')
  return t('autoGear.editor.preview', 'In this project: {gear}', { gear: textOf(gear) })
}
