import { useSyncExternalStore } from 'react'
import { safeDecodeURIComponent } from '@/shared/utils/uri'

const events = ['scroll', 'resize', 'hashchange']

function subscribe(listener: () => void) {
  for (const name of events) window.addEventListener(name, listener, { passive: true })
  return () => {
    for (const name of events) window.removeEventListener(name, listener)
  }
}

/** The last heading that has reached the upper third of the window: below it stands what somebody reads. */
function findHeading(ids: readonly string[]): string | null {
  const isAtEnd = window.scrollY + window.innerHeight >= document.documentElement.scrollHeight - 2
  // The last headings of a text never get that far: there the link that somebody followed counts.
  const followed = isAtEnd && safeDecodeURIComponent(window.location.hash.slice(1))
  if (followed && ids.includes(followed)) return followed
  const isReached = (id: string) =>
    (document.getElementById(id)?.getBoundingClientRect().top ?? Number.POSITIVE_INFINITY) <
    window.innerHeight / 3
  return ids.findLast(isReached) ?? ids[0] ?? null
}

/** Which part of a long text is being read, by the ids of its headings. */
export const useHeadingInView = (ids: readonly string[]): string | null =>
  useSyncExternalStore(
    subscribe,
    () => findHeading(ids),
    () => null,
  )
