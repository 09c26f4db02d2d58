import type { Translate } from '@/i18n'
import { useToast } from '@/shared/contexts/ToastContext'

interface UndoneStep {
  /** What the step is called on screen. */
  description?: string
}

type Step = () => UndoneStep | null | undefined

interface UndoRedoToastOptions {
  undo: Step
  redo: Step
  canRedo: () => boolean
  config: { enabled: boolean; durationMs: number }
  t: Translate
}

/** Undo and redo that say what they did; the toast of an undo offers the way back. */
export function useUndoRedoToast({ undo, redo, canRedo, config, t }: UndoRedoToastOptions) {
  const toast = useToast()

  const wrappedRedo = () => {
    const step = redo()
    if (!config.enabled || !step) return
    const action = step.description || t('undoToast.defaultRedo', 'Action')
    toast.undoRedo(t('undoToast.redid', 'Redid: {action}', { action }), { duration: config.durationMs })
  }
  const wrappedUndo = () => {
    const step = undo()
    if (!config.enabled || !step) return
    const action = step.description || t('undoToast.defaultUndo', 'Action')
    toast.undoRedo(t('undoToast.undid', 'Undid: {action}', { action }), {
      duration: config.durationMs,
      onRedo: canRedo() ? wrappedRedo : undefined,
    })
  }
  return { wrappedUndo, wrappedRedo }
}
