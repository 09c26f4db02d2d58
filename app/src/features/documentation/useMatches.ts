import { type RefObject, useEffect, useRef, useState } from 'react'
import { type Match, markMatches } from './lib/markMatches'

const currentClass = 'is-current'
/** How long a text may go on being drawn around a place that was just shown, in milliseconds. */
const settlingTime = 1000

/** The first place below the top of the window, as somebody searches from where they read. */
const findNearest = (matches: readonly Match[]) =>
  Math.max(
    0,
    matches.findIndex(([mark]) => (mark?.getBoundingClientRect().top ?? 0) > 0),
  )

function show(match: Match | undefined) {
  const fold = match?.[0]?.closest('details')
  if (fold) fold.open = true
  for (const mark of match ?? []) mark.classList.add(currentClass)
  match?.[0]?.scrollIntoView?.({ block: 'center', behavior: 'instant' })
}

/** Marks what is searched for in a text, and leads from one place to the next. */
export function useMatches(root: RefObject<Element | null>, query: string) {
  const matches = useRef<readonly Match[]>([])
  const shownAt = useRef(0)
  const [{ current, count }, setState] = useState({ current: 0, count: 0 })

  useEffect(() => {
    const text = root.current
    if (!text || !query.trim()) return
    let marked = markMatches(text, query)
    const begin = () => {
      matches.current = marked.matches
      const nearest = findNearest(marked.matches)
      show(marked.matches[nearest])
      shownAt.current = performance.now()
      setState({ current: nearest, count: marked.matches.length })
    }
    begin()
    // Code gets its colours later, and long documents are drawn bit by bit.
    const observer = new MutationObserver(() => {
      const before = matches.current.findIndex(([mark]) => mark?.classList.contains(currentClass))
      marked.clear()
      marked = markMatches(text, query)
      if (marked.matches.length === matches.current.length) {
        matches.current = marked.matches
        // What is drawn above a place moves it out of the window. Later it is the reader who scrolls.
        if (performance.now() - shownAt.current < settlingTime) show(marked.matches[before])
        else for (const mark of marked.matches[before] ?? []) mark.classList.add(currentClass)
      } else begin()
      observer.takeRecords()
    })
    observer.observe(text, { childList: true, characterData: true, subtree: true })
    return () => {
      observer.disconnect()
      marked.clear()
      matches.current = []
      setState({ current: 0, count: 0 })
    }
  }, [root, query])

  const step = (by: 1 | -1) => {
    if (!count) return
    const next = (current + by + count) % count
    for (const mark of matches.current[current] ?? []) mark.classList.remove(currentClass)
    show(matches.current[next])
    shownAt.current = performance.now()
    setState({ current: next, count })
  }
  return { current, count, step }
}
