import { useEffect, useState } from 'react'

interface SpyOptions {
  /** The default counts what stands in the upper part of the window. */
  rootMargin?: string
  threshold?: number
  root?: Element | null
}

/** The id of the element in view, out of those with the given ids; the first one until another comes into view. */
export function useActiveSectionId(
  ids: readonly string[],
  { rootMargin = '-80px 0px -60% 0px', threshold = 0, root = null }: SpyOptions = {},
): string | null {
  const [active, setActive] = useState<{ ids: readonly string[]; id: string } | null>(null)

  useEffect(() => {
    if (typeof IntersectionObserver === 'undefined') return
    const observer = new IntersectionObserver(
      (entries) => {
        const inView = entries.find(({ isIntersecting }) => isIntersecting)
        if (inView) setActive({ ids, id: inView.target.id })
      },
      { root, rootMargin, threshold },
    )
    for (const id of ids) {
      const element = document.getElementById(id)
      if (element) observer.observe(element)
    }
    return () => observer.disconnect()
  }, [ids, root, rootMargin, threshold])

  // What another list had in view says nothing about this one.
  return (active?.ids === ids ? active.id : ids[0]) ?? null
}
