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

interface FieldText {
  field: EventTarget | null
  text: string
}

interface TypedText extends FieldText {
  /** What the field held before; unknown where nobody saw it. */
  before: string | undefined
}

type TextField = HTMLInputElement | HTMLTextAreaElement
const isTextField = (target: EventTarget | null): target is TextField =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement

const textOf = (field: EventTarget | null): FieldText | null =>
  isTextField(field) ? { field, text: field.value } : null

/** Kinds of fields in which browsers take nothing back: there, undo means what was done last. */
const withoutUndo = ['date', 'time', 'datetime-local', 'month', 'week']

/**
 * A field has an undo of its own only for what somebody has typed since they came to it. Earlier typing is a step of the
 * page: the browser would take it back in whichever field it was, also where something else stands by now.
 */
function hasOwnUndo(event: KeyboardEvent, typed: TypedText | null, isRedo: boolean): boolean {
  const field = event.target
  if (field instanceof HTMLSelectElement || !isEditableTarget(event)) return false
  if (!isTextField(field) || field.type === 'search') return true
  if (withoutUndo.includes(field.type)) return false
  return typed?.field === field && typed.text === field.value && (isRedo || typed.text !== typed.before)
}

/** Ctrl or Cmd with Z undoes, with Shift+Z or Y redoes; dialogs, and what is being typed, have their own undo. */
export function useUndoRedoShortcuts({
  undo,
  redo,
  canUndo,
  canRedo,
  enabled = true,
}: UndoRedoShortcuts): void {
  const typed = useRef<TypedText | null>(null)
  const found = useRef<FieldText | null>(null)
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    // Enter makes a choice of what was typed.
    if (event.key === 'Enter' && !(event.target instanceof HTMLTextAreaElement)) typed.current = null
    if (!typed.current) found.current = textOf(event.target)
    if (!event.ctrlKey && !event.metaKey) return
    const key = event.key.toLowerCase()
    const isRedo = key === 'y' || (key === 'z' && event.shiftKey)
    if ((!isRedo && key !== 'z') || isDialogOpen()) return
    if (!(isRedo && canRedo) && hasOwnUndo(event, typed.current, isRedo)) return
    // Where nothing is left to undo here, the browser must not go on with what it remembers.
    if (!canUndo && !canRedo) return
    event.preventDefault()
    typed.current = null
    if (isRedo && canRedo) redo()
    if (!isRedo && canUndo) undo()
  })
  useEffect(() => {
    if (!enabled) return
    const listen = (event: KeyboardEvent) => handleKey(event)
    const noteFocus = ({ target }: Event) => {
      found.current = textOf(target)
    }
    const noteText = ({ target }: Event) => {
      const now = textOf(target)
      const before = found.current?.field === target ? found.current.text : undefined
      typed.current = now && { ...now, before }
    }
    const forgetText = () => {
      typed.current = null
    }
    window.addEventListener('keydown', listen)
    window.addEventListener('focusin', noteFocus)
    window.addEventListener('input', noteText)
    window.addEventListener('focusout', forgetText)
    return () => {
      window.removeEventListener('keydown', listen)
      window.removeEventListener('focusin', noteFocus)
      window.removeEventListener('input', noteText)
      window.removeEventListener('focusout', forgetText)
    }
  }, [enabled])
}
