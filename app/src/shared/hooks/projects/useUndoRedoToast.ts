import type { Changes } from '@/data/changes'
import type { Translate } from '@/i18n'
import { useToast } from '@/shared/contexts/ToastContext'

interface UndoneStep {
  /** What the step is called on screen. */
  description?: string
  changes?: Changes
}

type Step = () => UndoneStep | null | undefined

interface UndoRedoToastOptions {
  undo: Step
  redo: Step
  canRedo: () => boolean
  config: { enabled: boolean; durationMs: number }
  t: Translate
}

/** Most edits say it by themselves: what changed is looked up where nobody has named the step. */
async function wordsOf({ description, changes = [] }: UndoneStep, t: Translate): Promise<string> {
  if (description || !changes.length) return description ?? ''
  const words = await import('@/shared/components/stepWords').catch(() => null)
  return words?.stepWords(t, changes) ?? ''
}

/** Undo and redo that say what they did; the toast of an undo offers the way back. */
export function useUndoRedoToast({ undo, redo, canRedo, config, t }: UndoRedoToastOptions) {
  const toast = useToast()

  const wrappedRedo = async () => {
    const step = redo()
    if (!config.enabled || !step) return
    const action = (await wordsOf(step, t)) || t('undoToast.defaultRedo', 'Action')
    toast.undoRedo(t('undoToast.redid', 'Redid: {action}', { action }), { duration: config.durationMs })
  }
  const wrappedUndo = async () => {
    const step = undo()
    if (!config.enabled || !step) return
    const action = (await wordsOf(step, t)) || t('undoToast.defaultUndo', 'Action')
    toast.undoRedo(t('undoToast.undid', 'Undid: {action}', { action }), {
      duration: config.durationMs,
      onRedo: canRedo() ? wrappedRedo : undefined,
    })
  }
  return { wrappedUndo, wrappedRedo }
}
