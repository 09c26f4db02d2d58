import { useEffect, useState } from 'react'

// Less is a browser's own bar, not a keyboard.
const leastKeyboard = 120

/** How many pixels of the page the on-screen keyboard covers; 0 while it is closed. */
export function useKeyboardInset(): number {
  const [inset, setInset] = useState(0)
  useEffect(() => {
    const viewport = window.visualViewport
    if (!viewport) return
    const update = () => {
      const covered = Math.round(window.innerHeight - viewport.height - viewport.offsetTop)
      setInset(covered > leastKeyboard ? covered : 0)
    }
    viewport.addEventListener('resize', update)
    viewport.addEventListener('scroll', update)
    return () => {
      viewport.removeEventListener('resize', update)
      viewport.removeEventListener('scroll', update)
    }
  }, [])
  return inset
}
