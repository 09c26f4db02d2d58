import { useMemo } from 'react'
import { findProject, rememberItem, updateCategory, updateItem, updateProject } from '@/core/projects'
import { moveRowsToDepartment, ungroupRows, withItemField } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useUiContext } from '@/shared/contexts/appContexts'
import type { Category, Department, GearItem } from '@/types'

function findRow(
  projectId: string,
  categoryId: string,
  itemId: string,
): { item: GearItem; category: Category } | undefined {
  const project = findProject(projectId)
  const category = [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])].find(
    ({ id }) => id === categoryId,
  )
  const item = category?.items.find(({ id }) => id === itemId)
  return category && item && { item, category }
}

/** The edits of a gear list that screens offer. All take ids and work on the project as it is by then. */
export function useGearListOperations() {
  const { t } = useTranslation()
  const { setStatus } = useUiContext()
  return useMemo(() => {
    const remember = (projectId: string, categoryId: string, itemId: string) => {
      const row = findRow(projectId, categoryId, itemId)
      if (row) rememberItem(row.item, row.category)
    }
    return {
      /** Sets one field; the field "_commitName" marks the end of typing a name and changes nothing. */
      updateGearItemField(
        projectId: string,
        categoryId: string,
        itemId: string,
        field: string,
        value: unknown,
      ): void {
        if (field === '_commitName') {
          remember(projectId, categoryId, itemId)
          return
        }
        updateItem(projectId, categoryId, itemId, (item) => withItemField(item, field, value), {
          actionDescription: t('gearList.undo.edit', 'Edit item'),
          historyKey: `${itemId}:${field}`,
        })
        // A name is remembered once it is complete.
        if (field !== 'name') remember(projectId, categoryId, itemId)
        setStatus(t('status.changesQueued', 'Changes queued for autosave.'))
      },

      moveItemsToDepartment(projectId: string, itemIds: readonly string[], department: Department): void {
        if (!itemIds.length || !department) return
        let count = 0
        updateProject(
          projectId,
          (project) => {
            const moved = moveRowsToDepartment(project, itemIds, department)
            count = moved.movedCount
            return moved.project
          },
          { actionDescription: t('gearList.undo.move', 'Move items') },
        )
        if (count)
          setStatus(
            t('status.itemsMovedToDepartment', '{count} items moved to {department}.', { count, department }),
          )
      },

      /** Makes the rows of a gear set ordinary rows; the screen asks before. */
      ungroupGearSet(projectId: string, { categoryId, setId }: { categoryId: string; setId: string }): void {
        updateCategory(
          projectId,
          categoryId,
          (category) => ({ ...category, items: ungroupRows(category.items, setId) }),
          { actionDescription: t('gearList.undo.ungroup', 'Ungroup set') },
        )
      },
    }
  }, [t, setStatus])
}
