import { useEffect, useState } from 'react'

const armedFor = 3000

/** Keeps people from deleting by mistake: the first press arms, a second one within three seconds acts. */
export function useArmedAction(action: () => void) {
  const [isArmed, setIsArmed] = useState(false)
  useEffect(() => {
    if (!isArmed) return
    const timer = setTimeout(() => setIsArmed(false), armedFor)
    return () => clearTimeout(timer)
  }, [isArmed])
  return {
    isArmed,
    disarm: () => setIsArmed(false),
    press: () => {
      setIsArmed(!isArmed)
      if (isArmed) action()
    },
  }
}
