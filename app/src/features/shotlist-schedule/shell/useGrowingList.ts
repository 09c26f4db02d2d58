import { useEffect, useState } from 'react'

const atOnce = 6

/** Shows a long list bit by bit, so that the page answers in between. In the end all of it is there to be searched. */
export function useGrowingList<Row>(rows: readonly Row[]): readonly Row[] {
  const [count, setCount] = useState(atOnce)
  const isWhole = count >= rows.length
  // biome-ignore lint/correctness/useExhaustiveDependencies: each step plans the next one
  useEffect(() => {
    if (isWhole) return
    const timer = setTimeout(() => setCount((current) => current + atOnce))
    return () => clearTimeout(timer)
  }, [count, isWhole])
  return isWhole ? rows : rows.slice(0, count)
}
