/*
 * Builds the shared last entries of a project's menu: duplicate, save as template, archive or its
 * reverse, and delete. Archiving is done here through the project actions, while the other three
 * entries call back to whoever shows the menu.
 */
import { Archive, ArchiveRestore, Copy, FilePlus2, Trash2 } from 'lucide-react'
import { useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import type { MenuItem } from '@/shared/components'
import { archive, unarchive } from './projectActions'

/**
 * The caller decides what these do; the delete entry is only marked as dangerous and as one that
 * asks first.
 */
interface ProjectItemActions {
  onDuplicate: () => void
  onSaveTemplate: () => void
  onDelete: () => void
}

/** How every menu about one project ends. */
export function useProjectItems(
  projectId: string,
  { onDuplicate, onSaveTemplate, onDelete }: ProjectItemActions,
): MenuItem[] {
  const { t } = useTranslation()
  // Reading the whole project would render the menu with every edit.
  const isArchived = useAppState(({ projects }) => projects.find(({ id }) => id === projectId)?.archived)
  // A project that is not found has no archived flag, so its menu offers "Archive".
  return [
    { label: t('dashboard.menu.duplicate', 'Duplicate'), icon: Copy, onSelect: onDuplicate },
    {
      label: t('dashboard.menu.template', 'Save as template'),
      icon: FilePlus2,
      'data-tour': 'save-template',
      onSelect: onSaveTemplate,
    },
    isArchived
      ? {
          label: t('dashboard.menu.unarchive', 'Make active'),
          icon: ArchiveRestore,
          // The action takes a list of ids, here with this one project.
          onSelect: () => unarchive([projectId]),
        }
      : {
          label: t('dashboard.menu.archive', 'Archive'),
          icon: Archive,
          onSelect: () => archive([projectId]),
        },
    {
      label: t('dashboard.menu.delete', 'Delete'),
      icon: Trash2,
      danger: true,
      asksFirst: true,
      onSelect: onDelete,
    },
  ]
}
