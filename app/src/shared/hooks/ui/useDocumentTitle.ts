import { useEffect } from 'react'

/** Names the browser tab after the screen while it is shown. */
export function useDocumentTitle(title: string | null | undefined): void {
  useEffect(() => {
    if (!title) return
    const previous = document.title
    document.title = `${title} | Kelvora`
    return () => {
      document.title = previous
    }
  }, [title])
}
