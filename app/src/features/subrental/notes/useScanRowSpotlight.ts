import { useEffect, useRef, useState } from 'react'

export interface LastScan {
  /** The id of the row that was scanned. Each scan is a new object, also of the same row. */
  rowId: string
}

const isCalm = () => window.matchMedia('(prefers-reduced-motion: reduce)').matches

/** Brings the row of the last scan into view, and lights it up for a moment. */
export function useScanRowSpotlight(scan: LastScan | null, duration = 1600) {
  const containerRef = useRef<HTMLDivElement>(null)
  const [shown, setShown] = useState<LastScan | null>(null)
  useEffect(() => {
    if (!scan) return
    const row = containerRef.current?.querySelector(`[data-scan-row="${CSS.escape(scan.rowId)}"]`)
    row?.scrollIntoView({ block: 'center', behavior: isCalm() ? 'auto' : 'smooth' })
    const timer = setTimeout(() => setShown(scan), duration)
    return () => clearTimeout(timer)
  }, [scan, duration])
  return { containerRef, flashRowId: scan && scan !== shown ? scan.rowId : null }
}
