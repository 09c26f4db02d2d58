import { useEffect, useEffectEvent } from 'react'

const handlers: (() => void)[] = []

/** While the page stands, the project's "Export PDF" means the paper that is open on it, not the gear list. */
export function usePageExport(exportPaper: () => void): void {
  const handle = useEffectEvent(exportPaper)
  useEffect(() => {
    const handler = () => handle()
    handlers.push(handler)
    return () => void handlers.splice(handlers.indexOf(handler), 1)
  }, [])
}

/** False where no page has a paper of its own. */
export function exportOpenPaper(): boolean {
  const handler = handlers.at(-1)
  handler?.()
  return Boolean(handler)
}
