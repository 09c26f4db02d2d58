import { canRedo, redo, undo, useCanRedo, useCanUndo } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { useUiContext } from '@/shared/contexts/appContexts'
import { useUndoRedoToast } from './useUndoRedoToast'

/** Steps of the open project back and forth, told by a toast where the user wants that. */
export function useUndoRedo() {
  const { t } = useTranslation()
  const { undoToastEnabled, undoToastDurationMs } = useUiContext()
  const { wrappedUndo, wrappedRedo } = useUndoRedoToast({
    undo,
    redo,
    canRedo,
    config: { enabled: undoToastEnabled, durationMs: undoToastDurationMs },
    t,
  })
  return { undo: wrappedUndo, redo: wrappedRedo, canUndo: useCanUndo(), canRedo: useCanRedo() }
}
