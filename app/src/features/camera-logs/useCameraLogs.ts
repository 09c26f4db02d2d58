/*
 * Offers logging, repeating, editing, circling and deleting for the takes of one project. Each of
 * them ends in `write`, which replaces the project's list through `updateProject` under a
 * description of the step. The functions stay the same objects until the project or the
 * translation changes, so memoised cards need not render again.
 */
import { useMemo } from 'react'
import { takeDayNow } from '@/core/data-management'
import { findProject, hasChanged, updateProject } from '@/core/projects'
import { creationOfNext, takeAfter } from '@/data/camera-logs'
import type { CameraLogRow, TakeTexts } from '@/data/records/project-sections/cameraLogs'
import { useTranslation } from '@/i18n'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'

export type TakeValues = TakeTexts & Pick<CameraLogRow, 'circled'>

/** What can be done with the takes of a project. Every edit is kept at once. */
export function useCameraLogs(projectId: string) {
  const { t } = useTranslation()
  return useMemo(() => {
    // `change` must return a new list and leave the given one alone; a project without takes
    // starts from an empty list.
    const write = (change: (rows: CameraLogRow[]) => CameraLogRow[], actionDescription: string) =>
      updateProject(projectId, (project) => ({ ...project, cameraLogs: change(project.cameraLogs ?? []) }), {
        actionDescription,
      })
    /** A take that somebody has deleted meanwhile comes back `whole`. */
    const edit = (id: string, values: TakeValues, whole?: CameraLogRow) =>
      write(
        (rows) =>
          whole && rows.every((row) => row.id !== id)
            ? [...rows, whole]
            : rows.map((row) => (row.id === id ? { ...row, ...values } : row)),
        t('cameraLogs.steps.edited', 'Edit take'),
      )
    /** Answers the new row. */
    const log = (values: TakeValues): CameraLogRow => {
      const createdAt = creationOfNext(findProject(projectId)?.cameraLogs, values.camera)
      // `id` and `createdAt` come after the spread, so nothing in `values` can override them.
      const row: CameraLogRow = { ...values, id: generateId(), createdAt }
      write((rows) => [...rows, row], t('cameraLogs.steps.logged', 'Log take'))
      return row
    }
    return {
      log,
      edit,
      /** Another take with the same set-up, shot now. */
      repeat: (row: CameraLogRow) => log({ ...takeAfter(row), date: takeDayNow(projectId) }),
      // Passes no `whole`, so a take deleted meanwhile is not brought back by circling it.
      circle: ({ id, circled }: CameraLogRow) => edit(id, { circled: !circled }),
      remove: ({ id, take }: CameraLogRow) => {
        const deleteIt = () =>
          write((rows) => rows.filter((row) => row.id !== id), t('cameraLogs.steps.removed', 'Delete take'))
        // Without a change there is nothing to undo, so no message appears.
        if (!hasChanged(projectId, deleteIt)) return
        showToast({
          message: t('cameraLogs.deleted', 'Take {take} deleted', { take: take ?? '' }),
          action: undoLast(t),
        })
      },
    }
  }, [projectId, t])
}
