/*
 * Shows undo and redo buttons for a history that the caller owns, and binds the same two actions
 * to the keyboard. `aria-disabled` alone doesn't stop a click in a browser, so both actions must
 * bear a call with nothing left to do.
 */
import { Redo2, Undo2 } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { useUndoRedoShortcuts } from '@/shared/hooks/projects/useUndoRedoShortcuts'

export interface HistoryButtonsProps {
  history: { undo: () => void; redo: () => void; canUndo: boolean; canRedo: boolean }
}

/** The way back and forth, by its keys too. */
export function HistoryButtons({ history }: HistoryButtonsProps) {
  const { t } = useTranslation()
  useUndoRedoShortcuts(history)
  return (
    <>
      <IconButton
        icon={Undo2}
        label={t('pdfTools.editor.undo', 'Undo')}
        aria-disabled={!history.canUndo}
        onClick={history.undo}
      />
      <IconButton
        icon={Redo2}
        label={t('pdfTools.editor.redo', 'Redo')}
        aria-disabled={!history.canRedo}
        onClick={history.redo}
      />
    </>
  )
}
