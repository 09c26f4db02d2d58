import { useEffect, useEffectEvent } from 'react'

/** Closes by the Escape key, unless something else has handled that press. */
export function useEscapeToClose(onClose: () => void, active = true): void {
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented) return
    event.preventDefault()
    onClose()
  })
  useEffect(() => {
    if (!active) return
    const listener = (event: KeyboardEvent) => handleKey(event)
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [active])
}
