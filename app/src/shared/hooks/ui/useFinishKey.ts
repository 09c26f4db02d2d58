import { useEffect, useEffectEvent } from 'react'
import { isDialogOpen } from '@/shared/utils/isDialogOpen'

/** Ctrl or Cmd with Enter does the next step of a form that saves itself; nothing while there is none. */
export function useFinishKey(onFinish: (() => void) | null | undefined): void {
  const handle = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey) || !onFinish || isDialogOpen()) return
    event.preventDefault()
    onFinish()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => handle(event)
    window.addEventListener('keydown', listen, true)
    return () => window.removeEventListener('keydown', listen, true)
  }, [])
}
