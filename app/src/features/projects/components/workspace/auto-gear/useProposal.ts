/*
 * Turns the outcome of a rules run into rows that can be ticked, and writes the ticked ones to the
 * project. Proposed rows and rows to be removed share one set of unticked keys, from which the
 * chosen and leaving lists are worked out on each render. Applying hands both lists to a single
 * project update, then offers an undo in a toast.
 */
import { useMemo, useState } from 'react'
import { useStore } from 'zustand'
import { findProject, undo, updateProject } from '@/core/projects'
import { type AutoGearRule, categoryOrder, type GearGeneration, ruleName } from '@/data/auto-gear'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'
import { removeRows } from '../../../hooks/gear-list/rowEdits'
import { applyProposal, proposeRows } from './proposedRows'

/** What a run of the rules proposes, with a choice for each row. */
export function useProposal(
  projectId: string,
  generation: GearGeneration | undefined,
  rules: readonly AutoGearRule[],
) {
  const { t, tPlural } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const order = useStore(categoryOrder.store, ({ value }) => value)
  const rows = useMemo(() => proposeRows(generation?.items ?? [], order), [generation, order])
  const removed = useMemo(() => generation?.removedRows.map(({ item }) => item) ?? [], [generation])
  // Holds what is unticked, so an empty set means that everything is accepted. Proposed rows are
  // entered by key, rows to be removed by their item id.
  const [off, setOff] = useState<ReadonlySet<string>>(new Set())
  const chosen = rows.filter(({ key }) => !off.has(key))
  const leaving = removed.filter(({ id }) => !off.has(id))

  const choose = (keys: readonly string[], isOn: boolean) =>
    setOff((before) => {
      // React skips a state update that returns the same object, so the change is made on a copy.
      const next = new Set(before)
      for (const key of keys) isOn ? next.delete(key) : next.add(key)
      return next
    })

  // Falls back to the id when the rule is not in the list.
  const nameOfRule = (ruleId: string) => {
    const rule = rules.find(({ id }) => id === ruleId)
    return rule ? ruleName(rule, t) : ruleId
  }

  /** One update and one undo step for everything that is ticked. */
  const apply = () => {
    const before = findProject(projectId)
    if (!before) return
    // The ids from before the update are kept, so that afterwards the new rows can be told from
    // those that were there.
    const known = new Set(before.categories.concat(before.temporaryGear).flatMap(idsOf))
    const after = updateProject(
      projectId,
      (project) =>
        applyProposal(project, chosen, new Set(leaving.map(({ id }) => id)), {
          deviceCatalog,
          categoryOrder: order,
          nameOfRule,
        }),
      { actionDescription: t('autoGear.generate.title', 'Generate gear') },
    )
    // Without a project or a change there is nothing to announce or undo.
    if (!after || after === before) return
    const added = after.categories.concat(after.temporaryGear).flatMap(idsOf)
    // With a and b before and b, c and d after, this holds c and d.
    const own = new Set(added.filter((id) => !known.has(id)))
    showToast({
      message: chosen.length
        ? tPlural('autoGear.generate.added', chosen.length, {
            one: '1 item added to the gear list',
            other: '{count} items added to the gear list',
          })
        : t('autoGear.generate.updated', 'Gear list updated'),
      type: 'success',
      action: {
        label: t('actions.undo', 'Undo'),
        // The project being the very object this update returned means no later edit touched it,
        // so a plain undo takes back this step.
        onClick: () => {
          if (findProject(projectId) === after) undo()
          // Somebody went on working: only the new rows leave.
          else updateProject(projectId, (project) => removeRows(project, own).project)
        },
      },
    })
  }
  return { rows, removed, off, chosen, leaving, choose, apply, nameOfRule }
}

const idsOf = ({ items }: { items: { id: string }[] }): string[] => items.map(({ id }) => id)
