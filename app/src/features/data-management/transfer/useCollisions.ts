import { useEffect, useState } from 'react'
import { findCollisions } from '@/core/data-management'
import type { CollisionReport } from '@/data/offloads'
import type { Drive } from '../drives/useDrives'

/** A drive that no longer answers keeps nobody from copying to the others. */
const patienceMs = 30_000

interface Found {
  key: string
  /** Null where nobody can tell what is there. */
  report: CollisionReport | null
}

/** What a card would find on the chosen drives; undefined as long as they are being looked at. */
export function useCollisions(
  sourceRoot: string | undefined,
  folder: readonly string[] | undefined,
  drives: readonly Pick<Drive, 'handleId' | 'label'>[],
): CollisionReport | null | undefined {
  const [found, setFound] = useState<Found | null>(null)
  const destinations = drives.map(({ handleId, label }) => ({ root: handleId, label }))
  const key =
    sourceRoot && folder && drives.length ? JSON.stringify({ sourceRoot, folder, destinations }) : ''
  useEffect(() => {
    if (!key) return
    const stop = new AbortController()
    const show = (report: CollisionReport | null) => {
      if (!stop.signal.aborted) setFound({ key, report })
    }
    findCollisions(JSON.parse(key), stop.signal).then(show, () => show(null))
    const timer = setTimeout(() => {
      setFound((latest) => (latest?.key === key ? latest : { key, report: null }))
    }, patienceMs)
    return () => {
      clearTimeout(timer)
      stop.abort()
    }
  }, [key])
  return found?.key === key ? found.report : undefined
}
