import { useEffect, useLayoutEffect, useState } from 'react'
import { useNavigationType } from 'react-router'

const positions = new Map<string, number>()

/** Who comes back from a project finds the board where it was. Answers whether somebody does. */
export function useScrollMemory(name: string): boolean {
  const isBack = useNavigationType() === 'POP'
  const [isReturning] = useState(() => isBack && positions.has(name))

  // Gone before the next page, which may be shorter, moves the window.
  useLayoutEffect(() => {
    const remember = () => positions.set(name, window.scrollY)
    window.addEventListener('scroll', remember, { passive: true })
    return () => window.removeEventListener('scroll', remember)
  }, [name])

  // Every page begins at its top; this runs after that.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when the board appears
  useEffect(() => {
    if (isReturning) window.scrollTo(0, positions.get(name) ?? 0)
  }, [])
  return isReturning
}
