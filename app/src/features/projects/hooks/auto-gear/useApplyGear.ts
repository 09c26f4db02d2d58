/*
 * Applies a proposal to a project and offers to take it back. The rows to add and the items to
 * remove go through applyProposal inside a single updateProject call. The project before and after
 * that call then decides whether there is a toast at all, which rows count as new and what its
 * undo button does.
 */
import { useCallback } from 'react'
import { useStore } from 'zustand'
import { findProject, undo, updateProject } from '@/core/projects'
import { type AutoGearRule, categoryOrder, ruleName } from '@/data/auto-gear'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { GearItem, Project } from '@/types'
import { removeRows } from '../gear-list/rowEdits'
import { useNewRows } from '../gear-list/useNewRows'
import { applyProposal, type ProposedRow } from './proposedRows'

const rowIds = ({ categories, temporaryGear }: Project): string[] =>
  [...categories, ...temporaryGear].flatMap(({ items }) => items.map(({ id }) => id))

/** Puts what rules propose on the project's lists: one update and one undo step, told in a toast. */
export function useApplyGear(projectId: string) {
  const { t, tPlural } = useTranslation()
  const { fromText } = useNewRows()
  const order = useStore(categoryOrder.store, ({ value }) => value)
  return useCallback(
    (rules: readonly AutoGearRule[], rows: readonly ProposedRow[], leaving: readonly GearItem[]) => {
      const before = findProject(projectId)
      const nameOfRule = (ruleId: string) => {
        const rule = rules.find(({ id }) => id === ruleId)
        // A rule that is not among the given ones is named by its id.
        return rule ? ruleName(rule, t) : ruleId
      }
      const after = updateProject(
        projectId,
        (project) =>
          applyProposal(project, rows, new Set(leaving.map(({ id }) => id)), {
            makeItem: (name, quantity) => fromText(name, { quantity }),
            categoryOrder: order,
            nameOfRule,
          }),
        { actionDescription: t('autoGear.generate.title', 'Generate gear') },
      )
      // Without a project or without a change there is nothing to tell or to undo.
      if (!before || !after || after === before) return
      const known = new Set(rowIds(before))
      // New rows are found by comparing ids: with a and b before and b and c after, only c is
      // added. Ids are needed because the rows may be edited before undo is pressed.
      const added = new Set(rowIds(after).filter((id) => !known.has(id)))
      // The message counts rows, not units: one row with a quantity of 3 is "1 item".
      showToast({
        type: 'success',
        message: rows.length
          ? tPlural('autoGear.generate.added', rows.length, {
              one: '1 item added to the gear list',
              other: '{count} items added to the gear list',
            })
          : t('autoGear.generate.updated', 'Gear list updated'),
        action: {
          label: t('actions.undo', 'Undo'),
          onClick: () => {
            // Undo takes back the latest step, so it is used only while the project is still the
            // very object this update produced.
            if (findProject(projectId) === after) undo()
            // Somebody went on working: only the new rows leave.
            else updateProject(projectId, (project) => removeRows(project, added).project)
          },
        },
      })
    },
    [projectId, fromText, order, t, tPlural],
  )
}
