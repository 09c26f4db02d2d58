import { useEffect, useEffectEvent } from 'react'
import { isDialogOpen } from '@/shared/utils/isDialogOpen'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'

interface UndoRedoShortcuts {
  undo: () => void
  redo: () => void
  canUndo: boolean
  canRedo: boolean
  enabled?: boolean
}

/** Ctrl or Cmd with Z undoes, with Shift+Z or Y redoes; text fields and dialogs keep their own undo. */
export function useUndoRedoShortcuts({
  undo,
  redo,
  canUndo,
  canRedo,
  enabled = true,
}: UndoRedoShortcuts): void {
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (!event.ctrlKey && !event.metaKey) return
    const key = event.key.toLowerCase()
    const isRedo = key === 'y' || (key === 'z' && event.shiftKey)
    if ((!isRedo && key !== 'z') || isEditableTarget(event) || isDialogOpen()) return
    if (isRedo ? !canRedo : !canUndo) return
    event.preventDefault()
    if (isRedo) redo()
    else undo()
  })
  useEffect(() => {
    if (!enabled) return
    const listen = (event: KeyboardEvent) => handleKey(event)
    window.addEventListener('keydown', listen)
    return () => window.removeEventListener('keydown', listen)
  }, [enabled])
}
