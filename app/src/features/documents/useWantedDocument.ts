import { useEffect } from 'react'
import { useLocation } from 'react-router'

export const rowIdOf = (documentId: string): string => `document-row-${documentId}`

/** Leads to the document that a link names, such as a result of the search. */
export function useWantedDocument(): void {
  const location = useLocation()
  useEffect(() => {
    const wanted = new URLSearchParams(location.search).get('focus')
    if (!wanted?.startsWith('document:')) return
    const row = document.getElementById(rowIdOf(wanted.replace('document:', '')))
    row?.focus({ preventScroll: true })
    row?.scrollIntoView({ block: 'center' })
  }, [location])
}
