import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'

export const rowIdOf = (documentId: string): string => `document-row-${documentId}`

/** Leads to the document that a link names, such as a result of the search. A filter could hide it: `showAll` ends that. */
export function useWantedDocument(showAll: () => void): void {
  const location = useLocation()
  const focus = new URLSearchParams(location.search).get('focus')
  const wanted = focus?.startsWith('document:') ? focus.replace('document:', '') : null
  const [followed, setFollowed] = useState(location)
  // While rendering, so that the row is there once the effect looks for it.
  if (followed !== location) {
    setFollowed(location)
    if (wanted) showAll()
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same document can be asked for again
  useEffect(() => {
    const row = wanted && document.getElementById(rowIdOf(wanted))
    if (!row) return
    row.focus({ preventScroll: true })
    row.scrollIntoView({ block: 'center' })
  }, [location, wanted])
}
