import { useEffect, useEffectEvent } from 'react'
import { flushSync } from 'react-dom'
import { isDialogOpen } from '@/shared/utils/isDialogOpen'

/** Ctrl or Cmd with Enter does the next step of a form that saves itself; nothing while there is none. */
export function useFinishKey(onFinish: (() => void) | null | undefined): void {
  const finish = useEffectEvent(() => onFinish?.())
  const handle = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey) || !onFinish || isDialogOpen()) return
    event.preventDefault()
    const { activeElement: field } = document
    if (field instanceof HTMLElement) {
      // A field may still hold what was typed last, and gives it away when it is left.
      flushSync(() => field.blur())
      field.focus()
    }
    finish()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => handle(event)
    window.addEventListener('keydown', listen, true)
    return () => window.removeEventListener('keydown', listen, true)
  }, [])
}
