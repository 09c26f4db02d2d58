/*
 * Reads the volumes on mount and at each call of `refresh`, and keeps list, loading and error in
 * one state. Where the shell names no volumes, `refresh` does nothing and the list stays empty.
 */
import { useCallback, useEffect, useRef, useState } from 'react'
import { type DesktopVolume, hasDesktopVolumes, listDesktopVolumes } from '@/data/desktopShell'

interface CopyVolumes {
  volumes: readonly DesktopVolume[]
  loading: boolean
  error: string | null
}

/** The cards and drives that the desktop shell names. Whether it does so is fixed from the beginning. */
export function useCopyVolumes() {
  const [available] = useState(hasDesktopVolumes)
  const [state, setState] = useState<CopyVolumes>({ volumes: [], loading: available, error: null })
  const isShown = useRef(false)
  const refresh = useCallback(async () => {
    if (!available) return
    // Drops answers that come after unmounting. Fields that aren't in `change` stay, so the last
    // list outlives an error.
    const show = (change: Partial<CopyVolumes>) => {
      if (isShown.current) setState((now) => ({ ...now, ...change }))
    }
    show({ loading: true, error: null })
    try {
      show({ volumes: await listDesktopVolumes(), loading: false })
    } catch (error) {
      show({ loading: false, error: (error as Error | null)?.message || 'Failed to list volumes' })
    }
  }, [available])
  useEffect(() => {
    // Has to come before `refresh`, whose first change would otherwise be dropped.
    isShown.current = true
    void refresh()
    return () => {
      isShown.current = false
    }
  }, [refresh])
  return { available, ...state, refresh }
}
