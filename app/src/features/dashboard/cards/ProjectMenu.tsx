/*
 * Puts together the menu of a single card, and also provides the folder entries that the selection
 * bar uses for several projects. Entries either act on the projects directly or ask the board to
 * open a dialog, named by its kind and given the ids. Those that don't apply are `false` or
 * missing, so each menu can be written as one array.
 */
import { ArrowLeft, ArrowRight, Folder, FolderInput, FolderPlus, Pencil, SquareCheck } from 'lucide-react'
import type { ReactElement } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { Menu, type MenuItem } from '@/shared/components'
import { duplicate } from '@/shared/hooks/projects/duplicate'
import { moveTo, moveToTrash } from '@/shared/hooks/projects/projectActions'
import { useProjectItems } from '@/shared/hooks/projects/useProjectItems'
import { useBoard } from '../boardContext'

/** Everything that a card can do, also by keyboard and thumb. Loads with the first press. */
export default function ProjectMenu({ projectId, trigger }: { projectId: string; trigger: ReactElement }) {
  const { t } = useTranslation()
  const { openDialog, ...board } = useBoard()
  const { canEdit } = useProjectAccess(projectId)
  // Hooks are called inside this array. They have to run in the same order with each render, so
  // none may move behind a condition such as `canEdit`.
  return (
    <Menu
      defaultOpen
      trigger={trigger}
      items={[
        canEdit && {
          label: t('dashboard.menu.rename', 'Rename'),
          icon: Pencil,
          onSelect: () => openDialog({ kind: 'rename', id: projectId }),
        },
        {
          label: t('dashboard.menu.select', 'Select'),
          icon: SquareCheck,
          // Passes no event and so no Shift: this toggles just the one project, without a range.
          onSelect: () => board.toggle(projectId),
        },
        {
          label: t('dashboard.menu.move', 'Move to folder'),
          icon: FolderInput,
          items: useFolderItems([projectId], useProject(projectId)?.folderId),
        },
        ...usePlaceItems(projectId),
        ...useProjectItems(projectId, {
          onDuplicate: () => duplicate(projectId),
          onSaveTemplate: () => openDialog({ kind: 'template', id: projectId }),
          onDelete: () => moveToTrash([projectId]),
        }),
      ]}
    />
  )
}

/** The folders as places to go; also for several projects at once. */
export function useFolderItems(ids: readonly string[], current?: string | null): MenuItem[] {
  const { t } = useTranslation()
  const { folders, openDialog } = useBoard()
  // For a project in A, with folders A and B, this gives A disabled, B, “No folder”, a line and
  // “New folder”. When `current` is null or undefined, “No folder” is left out; without folders
  // just “New folder” remains.
  return [
    ...folders.map(({ id, name, color }) => ({
      label: name,
      mark: <Folder style={{ color }} />,
      disabled: id === current,
      onSelect: () => moveTo(ids, id),
    })),
    folders.length > 0 &&
      current !== null &&
      current !== undefined && {
        label: t('dashboard.folder.none', 'No folder'),
        onSelect: () => moveTo(ids, null),
      },
    folders.length > 0 && 'line',
    {
      label: t('dashboard.folder.new', 'New folder'),
      icon: FolderPlus,
      onSelect: () => openDialog({ kind: 'new-folder', ids }),
    },
  ]
}

/** Entries that move a project as dragging does, while projects stand in the person's own order. */
function usePlaceItems(id: string): MenuItem[] {
  const { t } = useTranslation()
  const { isCustomOrder, shownIds, moveOnto } = useBoard()
  // Stands after the hooks, which have to run whatever the order is.
  if (!isCustomOrder) return []
  const position = shownIds.indexOf(id)
  // The neighbours are those on screen. Of a, b and c, the first has no `before`, because index -1
  // gives undefined, and the last has no `after`; that entry is then disabled.
  const before = shownIds[position - 1]
  const after = shownIds[position + 1]
  return [
    {
      label: t('dashboard.menu.earlier', 'Move forward'),
      icon: ArrowLeft,
      disabled: !before,
      onSelect: () => before && moveOnto(id, before),
    },
    {
      label: t('dashboard.menu.later', 'Move back'),
      icon: ArrowRight,
      disabled: !after,
      onSelect: () => after && moveOnto(id, after),
    },
  ]
}
