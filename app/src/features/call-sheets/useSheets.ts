import { useMemo } from 'react'
import { hasChanged, updateProject } from '@/core/projects'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { showToast } from '@/shared/services/showToast'
import { nowIso } from '@/shared/utils/plain'

interface EditOptions {
  /** What is typed into one field is one undo step. */
  field?: string
  /** The application made the change, not a person: it is no undo step. */
  isAutomatic?: boolean
  /** Says something about the sheet, and nothing on its paper. */
  keepsPaper?: boolean
}

export type EditSheet = (change: (sheet: CallSheet) => CallSheet, options?: EditOptions) => void

/** What can be done with the sheets of a project. Every edit is kept at once. */
export function useSheets(projectId: string) {
  const { t } = useTranslation()
  return useMemo(() => {
    const write = (
      change: (sheets: CallSheet[]) => CallSheet[],
      actionDescription: string,
      options: { historyKey?: string; skipHistory?: boolean } = {},
    ) =>
      updateProject(projectId, (project) => ({ ...project, callSheets: change(project.callSheets ?? []) }), {
        actionDescription,
        ...options,
      })
    return {
      add: (sheet: CallSheet) =>
        write((sheets) => [...sheets, sheet], t('callSheet.steps.added', 'Add call sheet')),
      edit: (
        id: string,
        change: (sheet: CallSheet) => CallSheet,
        { field, isAutomatic, keepsPaper }: EditOptions = {},
      ) =>
        write(
          (sheets) =>
            sheets.map((sheet) => {
              if (sheet.id !== id) return sheet
              return keepsPaper ? change(sheet) : { ...change(sheet), changedAt: nowIso() }
            }),
          t('callSheet.steps.edited', 'Edit call sheet'),
          {
            ...(field && { historyKey: `call-sheet:${id}:${field}` }),
            ...(isAutomatic && { skipHistory: true }),
          },
        ),
      remove: ({ id, title }: CallSheet) => {
        const deleteIt = () =>
          write(
            (sheets) => sheets.filter((sheet) => sheet.id !== id),
            t('callSheet.steps.removed', 'Delete call sheet'),
          )
        if (!hasChanged(projectId, deleteIt)) return
        showToast({
          message: t('callSheet.deleted', '{title} deleted', {
            title: title || t('callSheet.one', 'Call sheet'),
          }),
          action: undoLast(t),
        })
      },
    }
  }, [projectId, t])
}
