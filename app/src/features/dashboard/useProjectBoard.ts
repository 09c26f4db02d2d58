import { useEffect, useMemo, useState } from 'react'
import { useLocation } from 'react-router'
import { updateProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { moveTo, moveToTrash } from '@/shared/hooks/projects/projectActions'
import { useFolders } from '@/shared/hooks/projects/useFolders'
import { useRangeSelection } from '@/shared/hooks/ui/useRangeSelection'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import type { Board, BoardDialog, BoardView } from './boardContext'
import { handleProjectDragEnd, noFolder } from './handleProjectDragEnd'
import { useDashboardFilters } from './useDashboardFilters'
import { useDeleteConfirmation } from './useDeleteConfirmation'
import type { DropTarget } from './useProjectDrag'

/** Stands for all selected projects where the id of one is asked for. */
export const selectionId = 'selection'

/** What the board shows, and everything that can be done with it. */
export function useProjectBoard(view: BoardView) {
  const isTrash = view === 'trash'
  const projects = useAppState((state) => state.projects)
  const { state } = useLocation()
  const filters = useDashboardFilters(projects, view === 'archived', isTrash, state?.search)
  const { filteredProjects, searchQuery, sortBy, setSortBy } = filters

  const { folders } = useFolders()
  const [folderId, openFolder] = useSearchParamsState('folder', noFolder, { replace: false })
  const folderOf = useMemo(() => {
    const known = new Map(folders.map((folder) => [folder.id, folder]))
    // A project whose folder was deleted is in none.
    return (id: string | null | undefined) => (id ? known.get(id) : undefined)
  }, [folders])
  const folder = folderOf(folderId)
  const isSearching = searchQuery.trim() !== ''
  const shown = useMemo(
    () =>
      isTrash || isSearching
        ? filteredProjects
        : filteredProjects.filter((project) => folderOf(project.folderId) === folder),
    [isTrash, isSearching, filteredProjects, folderOf, folder],
  )
  const shownIds = useMemo(() => shown.map(({ id }) => id), [shown])

  const { selectedIdSet, toggleSelection, selectAll, setVisibleOrder } = useRangeSelection()
  useEffect(() => setVisibleOrder(shown), [shown, setVisibleOrder])
  // What is no longer shown is not selected either.
  const selectedIds = useMemo(
    () => (selectedIdSet.size ? shownIds.filter((id) => selectedIdSet.has(id)) : []),
    [selectedIdSet, shownIds],
  )
  const { deleteConfirmationId, initDelete } = useDeleteConfirmation((id) => {
    moveToTrash(id === selectionId ? selectedIds : [id])
  })
  const [dialog, openDialog] = useState<BoardDialog | null>(null)

  const drop = (id: string, { id: targetId, type }: DropTarget) => {
    const ids = selectedIds.includes(id) ? selectedIds : [id]
    const rest = projects.filter((project) => !project.deletedAt && !shown.includes(project))
    handleProjectDragEnd(
      { active: { id }, over: { id: targetId, data: { current: { type } } } },
      {
        // What stands on screen is the order that the person sees and changes.
        projects: [...shown, ...rest],
        sortBy,
        setSortBy,
        updateProject,
        moveToFolder: (_, target) => moveTo(ids, target),
      },
    )
  }
  const board: Board = {
    view,
    folders,
    shownIds,
    isCustomOrder: sortBy === 'custom' && !isSearching,
    deleteConfirmationId,
    initDelete,
    toggle: toggleSelection,
    openDialog,
    moveOnto: (id, targetId) => drop(id, { id: targetId, type: 'project' }),
  }
  return {
    board,
    projects,
    shown,
    filters,
    folder,
    folderOf,
    openFolder,
    isSearching,
    selectedIds,
    select: selectAll,
    dialog,
    drop,
  }
}
