import { createContext, useContext } from 'react'
import type { ProjectFolder } from '@/shared/hooks/projects/useFolders'

export type BoardView = 'active' | 'archived' | 'trash'

/** Each opens over the board; `ids` are the projects that it is about. */
export type BoardDialog =
  | { kind: 'rename'; id: string }
  | { kind: 'template'; id: string }
  | { kind: 'new-folder'; ids: readonly string[] }
  | { kind: 'rename-folder'; folder: ProjectFolder }
  | { kind: 'purge'; ids: readonly string[] }

/** What menus and dialogs need of the board. Cards don't read it: they would render with every change. */
export interface Board {
  view: BoardView
  folders: readonly ProjectFolder[]
  shownIds: readonly string[]
  isCustomOrder: boolean
  deleteConfirmationId: string | null
  initDelete: (id: string) => void
  /** Selects a project; with Shift all from the last selected one to this. */
  toggle: (id: string, event?: { shiftKey: boolean }) => void
  /** Null closes the open dialog. */
  openDialog: (dialog: BoardDialog | null) => void
  /** Puts a project where another one of its folder stands. */
  moveOnto: (id: string, targetId: string) => void
}

export const BoardContext = createContext<Board | null>(null)

export function useBoard(): Board {
  const board = useContext(BoardContext)
  if (!board) throw new Error('A part of the project board stands outside of it')
  return board
}
