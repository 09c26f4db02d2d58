import { useMemo } from 'react'
import { ownPerson } from '@/core/companies'
import { findProject, updateProject, useProject } from '@/core/projects'
import { type NewTask, withTasks } from '@/data/checklists'
import type { ChecklistItem, ProjectChecklists } from '@/data/records/project-sections/checklists'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'

const noItems: readonly ChecklistItem[] = []

/** Tasks before the shoot, or before the gear goes back. */
export type ChecklistKind = keyof ProjectChecklists

export type PrepChecklistState = ReturnType<typeof usePrepChecklist>

/** The tasks before or after a shoot. They belong to the project: shared, saved and undone with it. */
export function usePrepChecklist(projectId: string, kind: ChecklistKind = 'prep') {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  const items = useProject(projectId)?.checklists?.[kind]?.items ?? noItems

  const actions = useMemo(() => {
    const change = (
      description: string,
      update: (items: ChecklistItem[]) => ChecklistItem[],
      fields: { templateId?: string } = {},
    ) =>
      updateProject(
        projectId,
        (project): Project => {
          const list = project.checklists?.[kind]
          return {
            ...project,
            checklists: {
              ...project.checklists,
              [kind]: { ...list, ...fields, items: update(list?.items ?? []) },
            },
          }
        },
        { actionDescription: description },
      )
    const edit = (description: string, id: string, fields: Partial<ChecklistItem>) =>
      change(description, (list) => list.map((item) => (item.id === id ? { ...item, ...fields } : item)))
    const tickText = t('checklists.undo.tick', 'Tick off')
    return {
      toggle: (id: string, checked: boolean) =>
        edit(tickText, id, {
          checked,
          checkedAt: checked ? nowIso() : undefined,
          checkedBy: checked && user ? ownPerson().name : undefined,
        }),
      edit: (id: string, fields: Partial<ChecklistItem>) =>
        edit(t('checklists.undo.edit', 'Edit task'), id, {
          ...fields,
          ...('label' in fields && { source: undefined }),
        }),
      setDueDate: (id: string, dueDate: string | undefined) =>
        edit(t('checklists.undo.dueDate', 'Due date'), id, { dueDate }),
      add: (lines: readonly NewTask[], templateId?: string) =>
        change(
          t('checklists.undo.add', 'Add tasks'),
          (list) => withTasks(list, lines, `${projectId} ${kind}`),
          templateId ? { templateId } : {},
        ),
      remove: (id: string) =>
        change(t('checklists.undo.remove', 'Delete task'), (list) => list.filter((item) => item.id !== id)),
      /** Puts one group in a new order; all others keep their places. */
      reorder: (group: readonly ChecklistItem[]) =>
        change(t('checklists.undo.order', 'Sort tasks'), (list) => {
          const ids = new Set(group.map(({ id }) => id))
          const byId = new Map(list.map((item) => [item.id, item]))
          const ordered = group.flatMap(({ id }) => byId.get(id) ?? [])
          return list.map((item) => (ids.has(item.id) ? (ordered.shift() ?? item) : item))
        }),
      current: () => findProject(projectId)?.checklists?.[kind]?.items ?? noItems,
    }
  }, [projectId, kind, t, user])
  return { items, ...actions }
}
