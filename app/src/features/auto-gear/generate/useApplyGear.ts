/*
 * Writes a chosen proposal into the project and offers to take it back. The returned callback
 * keeps the project as it was, lets applyProposal build the next one inside a single updateProject
 * call, and compares the two by row id. The added, changed and removed rows found that way are
 * held by the toast's undo action for when the project has moved on since.
 */
import { useCallback } from 'react'
import { useStore } from 'zustand'
import { findProject, updateProject } from '@/core/projects'
import { restoreLastStep } from '@/core/records'
import { type AutoGearRule, ruleName } from '@/data/auto-gear'
import { categoryOrder } from '@/data/auto-gear/services/autoGearCategoryOrder'
import { changeRows, describeNotes, removeRows, restoreRows } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useNewRows } from '@/shared/hooks/projects/useNewRows'
import { showToast } from '@/shared/services/showToast'
import type { GearItem, Project } from '@/types'
import { applyProposal, type ProposalChoice } from './proposedRows'

/**
 * Both lists share one map, so a row found in either list under the same id counts as neither
 * added nor gone.
 */
const rowsById = ({ categories, temporaryGear }: Project): Map<string, GearItem> =>
  new Map([...categories, ...temporaryGear].flatMap(({ items }) => items.map((item) => [item.id, item])))

/** Puts what rules propose on the project's lists: one update and one undo step, told in a toast. */
export function useApplyGear(projectId: string) {
  const { t, tPlural } = useTranslation()
  const { fromText } = useNewRows()
  const order = useStore(categoryOrder.store, ({ value }) => value)
  return useCallback(
    (rules: readonly AutoGearRule[], choice: ProposalChoice, { isForced = false } = {}) => {
      const before = findProject(projectId)
      const nameOfRule = (ruleId: string) => {
        const rule = rules.find(({ id }) => id === ruleId)
        return rule ? ruleName(rule, t) : ruleId
      }
      const after = updateProject(
        projectId,
        (project) =>
          applyProposal(project, choice, {
            makeItem: (name, quantity) => fromText(name, { quantity }),
            categoryOrder: order,
            nameOfRule,
            describe: (notes) => describeNotes(t, notes),
            isForced,
          }),
        { actionDescription: t('autoGear.generate.title', 'Generate gear') },
      )
      // applyProposal hands back the very project it got when nothing is chosen; an unchanged
      // project ends here without a toast.
      if (!before || !after || after === before) return
      const old = rowsById(before)
      const made = rowsById(after)
      const added = new Set([...made.keys()].filter((id) => !old.has(id)))
      // Compared by identity, not content: raising or rewording a row puts a new object under the
      // same id.
      const changed = new Set([...made.keys()].filter((id) => old.has(id) && old.get(id) !== made.get(id)))
      // Called on the old project only to get the removed rows in the form that restoreRows takes.
      const gone = removeRows(before, new Set([...old.keys()].filter((id) => !made.has(id)))).removed
      // A row goes back only while it is still the object this run made: raised from 2 to 5 and
      // then replaced by an edit to 6, it stays at 6.
      const lower = (item: GearItem) => (item === made.get(item.id) && old.get(item.id)) || item
      const { rows, surplus, reworded, removedIds } = choice
      showToast({
        type: 'success',
        message:
          rows.length && !surplus.length && !reworded.length && !removedIds.size
            ? tPlural('autoGear.generate.added', rows.length, {
                one: '1 item added to the gear list',
                other: '{count} items added to the gear list',
              })
            : t('autoGear.generate.updated', 'Gear list updated'),
        action: {
          label: t('actions.undo', 'Undo'),
          // Once somebody went on working, only the new rows leave, and raised ones that nobody touched go back.
          onClick: restoreLastStep(() =>
            updateProject(projectId, (project) =>
              project === after
                ? before
                : restoreRows(changeRows(removeRows(project, added).project, changed, lower), gone),
            ),
          ),
        },
      })
    },
    [projectId, fromText, order, t, tPlural],
  )
}
