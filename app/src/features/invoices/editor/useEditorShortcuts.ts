import { useEffect, useEffectEvent } from 'react'
import { isDialogOpen } from '@/shared/utils/isDialogOpen'

interface EditorShortcuts {
  model: { isReadOnly: boolean }
  onFinalize?: () => void
}

/** Ctrl or Cmd with Enter finalises. What was typed is saved by itself, and at once with the key of all pages. */
export function useEditorShortcuts({ model, onFinalize }: EditorShortcuts): void {
  const handle = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return
    if (model.isReadOnly || !onFinalize || isDialogOpen()) return
    event.preventDefault()
    onFinalize()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => handle(event)
    window.addEventListener('keydown', listen, true)
    return () => window.removeEventListener('keydown', listen, true)
  }, [])
}
