import { useEffect, useEffectEvent, useRef } from 'react'
import { isDialogOpen } from '@/shared/utils/isDialogOpen'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'

interface UndoRedoShortcuts {
  undo: () => void
  redo: () => void
  canUndo: boolean
  canRedo: boolean
  enabled?: boolean
}

interface TypedText {
  field: EventTarget | null
  text: string
}

/** Browsers take nothing back in these, so what was done last is meant. */
const withoutUndo = ['date', 'time', 'datetime-local', 'month', 'week']

/** A field that holds a choice has an undo of its own only while it shows what somebody is typing. */
function hasOwnUndo(event: KeyboardEvent, typed: TypedText | null): boolean {
  const field = event.target
  if (field instanceof HTMLSelectElement || !isEditableTarget(event)) return false
  if (field instanceof HTMLInputElement && withoutUndo.includes(field.type)) return false
  const isChoice =
    field instanceof HTMLInputElement && field.type !== 'search' && field.getAttribute('role') === 'combobox'
  return !isChoice || (typed?.field === field && typed.text === field.value)
}

/** Ctrl or Cmd with Z undoes, with Shift+Z or Y redoes; text fields and dialogs keep their own undo. */
export function useUndoRedoShortcuts({
  undo,
  redo,
  canUndo,
  canRedo,
  enabled = true,
}: UndoRedoShortcuts): void {
  const typed = useRef<TypedText | null>(null)
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    // What was typed is a choice from here on.
    if (event.key === 'Enter') typed.current = null
    if (!event.ctrlKey && !event.metaKey) return
    const key = event.key.toLowerCase()
    const isRedo = key === 'y' || (key === 'z' && event.shiftKey)
    if ((!isRedo && key !== 'z') || hasOwnUndo(event, typed.current) || isDialogOpen()) return
    if (isRedo ? !canRedo : !canUndo) return
    event.preventDefault()
    if (isRedo) redo()
    else undo()
  })
  useEffect(() => {
    if (!enabled) return
    const listen = (event: KeyboardEvent) => handleKey(event)
    const noteText = ({ target: field }: Event) => {
      typed.current = field instanceof HTMLInputElement ? { field, text: field.value } : null
    }
    const forgetText = () => {
      typed.current = null
    }
    window.addEventListener('keydown', listen)
    window.addEventListener('input', noteText)
    window.addEventListener('focusout', forgetText)
    return () => {
      window.removeEventListener('keydown', listen)
      window.removeEventListener('input', noteText)
      window.removeEventListener('focusout', forgetText)
    }
  }, [enabled])
}
