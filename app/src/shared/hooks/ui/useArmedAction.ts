import { type UIEvent, useEffect, useRef, useState } from 'react'
import { keepFocus } from '@/shared/utils/focusable'

const armedFor = 3000

/** Nobody reads the question and answers in less time, in milliseconds. */
const doubleTap = 350

/** Keeps people from deleting by mistake: the first press arms, a second one within three seconds acts. */
export function useArmedAction(action: () => void) {
  const [isArmed, setIsArmed] = useState(false)
  const armedAt = useRef(0)
  useEffect(() => {
    if (!isArmed) return
    const timer = setTimeout(() => setIsArmed(false), armedFor)
    return () => clearTimeout(timer)
  }, [isArmed])
  return {
    isArmed,
    disarm: () => setIsArmed(false),
    /** Answers whether the press counts: the second tap of a double one doesn't. */
    press: ({ detail, timeStamp, currentTarget }: UIEvent): boolean => {
      if (isArmed && detail > 1 && timeStamp - armedAt.current < doubleTap) return false
      armedAt.current = timeStamp
      setIsArmed(!isArmed)
      if (isArmed) {
        keepFocus(currentTarget)
        action()
      }
      return true
    },
  }
}
