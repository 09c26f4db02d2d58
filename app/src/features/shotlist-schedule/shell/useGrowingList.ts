import { useEffect, useState } from 'react'

/**
 * Shows a long list bit by bit, and many changed rows too, so that the page answers in between. In the end all of it is
 * there to be searched.
 */
export function useGrowingList<Row extends { id: string }>(
  rows: readonly Row[],
  atOnce: number,
): readonly Row[] {
  const [shown, setShown] = useState<readonly Row[]>(() => rows.slice(0, atOnce))
  const next = comeCloser(shown, rows, atOnce)
  const isWhole = next.length === shown.length && next.every((row, index) => row === shown[index])
  // biome-ignore lint/correctness/useExhaustiveDependencies: each step plans the next one
  useEffect(() => {
    if (isWhole) return
    let timer: ReturnType<typeof setTimeout>
    // Each step gets a frame of its own.
    const frame = requestAnimationFrame(() => {
      timer = setTimeout(() => setShown(next))
    })
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    }
  }, [shown, rows, isWhole])
  // An edit shows at once. Many rows come with work that holds up the page already, so they wait for their first step.
  return next.length === rows.length && next.every((row, index) => row === rows[index])
    ? next
    : comeCloser(shown, rows, 0)
}

/** A few rows that are new or changed, and of the others what was shown of them. */
function comeCloser<Row extends { id: string }>(
  shown: readonly Row[],
  rows: readonly Row[],
  atOnce: number,
): readonly Row[] {
  const known = new Map(shown.map((row) => [row.id, row]))
  let left = atOnce
  return rows.flatMap((row) => {
    const before = known.get(row.id)
    if (before === row) return [row]
    if (left > 0) {
      left -= 1
      return [row]
    }
    return before ? [before] : []
  })
}
