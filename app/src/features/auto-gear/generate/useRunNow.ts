/*
 * Runs one rule and either applies its result, asks first, or tells in a toast why nothing
 * changed. A rule that is off, or whose conditions do not match, is held in state until confirm
 * runs it again as forced or cancel drops it. Gear that results goes through proposeRows to the
 * apply callback.
 */
import { useState } from 'react'
import { useStore } from 'zustand'
import { type AutoGearRule, alwaysTrigger, failureText, findUnknownPart, ruleName } from '@/data/auto-gear'
import { categoryOrder } from '@/data/auto-gear/services/autoGearCategoryOrder'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { useRuleRun } from '../useAutoGearGeneration'
import { proposeRows } from './proposedRows'
import { useApplyGear } from './useApplyGear'

/** Runs a single rule at once. One that is off or does not match waits for a confirmation first. */
export function useRunNow(projectId: string) {
  const { t } = useTranslation()
  const run = useRuleRun(projectId)
  const apply = useApplyGear(projectId)
  const order = useStore(categoryOrder.store, ({ value }) => value)
  const [doubtful, setDoubtful] = useState<AutoGearRule | null>(null)

  const finish = (rule: AutoGearRule, isForced: boolean) => {
    // Who runs it anyway passes over conditions that they can read.
    const ignoresConditions = isForced && !findUnknownPart(rule)
    // The changes live in a copy for this run only. A forced rule with an unknown part keeps its
    // own triggers, so it can still end as unfired.
    const tried = { ...rule, enabled: true, ...(ignoresConditions && { triggers: [alwaysTrigger()] }) }
    const generation = run([tried])
    if (!generation) return
    const { items, removedRows, evaluation } = generation
    // Only one rule ran, so the first entry is its outcome; undefined means that it fired.
    const [unfired] = evaluation.unfiredRules
    const name = ruleName(rule, t)
    if (unfired?.reason === 'noMatch' && !isForced) setDoubtful(rule)
    else if (unfired?.reason === 'error') {
      showToast({
        type: 'error',
        title: t('autoGear.generate.failed', '{rule} did not run', { rule: name }),
        message: failureText(t, rule, unfired.errorMessage),
      })
    } else if (items.length || removedRows.length) {
      // Surplus and reworded stay empty, so only this rule's rows, the units they replace and its
      // removals touch the lists.
      apply(
        [rule],
        {
          rows: proposeRows(items, order),
          surplus: [],
          reworded: [],
          removedIds: new Set(removedRows.map(({ item }) => item.id)),
        },
        { isForced },
      )
    } else {
      showToast({
        message: unfired
          ? t('autoGear.run.nothing', '{name} asks for nothing in this project', { name })
          : t('autoGear.run.present', 'All that {name} asks for is on the gear list', { name }),
      })
    }
  }
  return {
    runNow: (rule: AutoGearRule) => (rule.enabled ? finish(rule, false) : setDoubtful(rule)),
    doubtful,
    confirm: () => {
      // A forced run never sets the doubtful rule again, so clearing it afterwards loses nothing.
      if (doubtful) finish(doubtful, true)
      setDoubtful(null)
    },
    cancel: () => setDoubtful(null),
  }
}
