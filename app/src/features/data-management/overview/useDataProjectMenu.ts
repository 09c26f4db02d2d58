import { Pencil, Trash2 } from 'lucide-react'
import { deleteDataProject, restoreDataProject } from '@/core/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import { useTranslation } from '@/i18n'
import type { MenuItem } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'

/** What can be done with a whole production. */
export function useDataProjectMenu(dataProject: DataProject | undefined, onEdit: () => void): MenuItem[] {
  const { t } = useTranslation()
  if (!dataProject) return []
  const { id, name } = dataProject
  const remove = () => {
    deleteDataProject(id)
    showToast({
      message: t('dataManagement.project.deleted', '{name} deleted. Files on the drives stay.', { name }),
      action: { label: t('actions.undo', 'Undo'), onClick: () => restoreDataProject(id) },
    })
  }
  return [
    {
      label: t('dataManagement.project.edit', 'Edit data project'),
      icon: Pencil,
      onSelect: onEdit,
    },
    {
      label: t('dataManagement.project.delete', 'Delete data project'),
      icon: Trash2,
      danger: true,
      asksFirst: true,
      onSelect: remove,
    },
  ]
}
