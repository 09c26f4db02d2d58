import { useEffect, useEffectEvent } from 'react'
import { whenIdle } from '@/shared/utils/whenIdle'

interface Preloadable {
  preload: () => Promise<unknown>
}

/** Fetches what opens on a press while nobody waits for it, so that the first press opens it as fast as the second. */
export function usePreload(...components: Preloadable[]): void {
  const preload = useEffectEvent(() => {
    for (const component of components) component.preload().catch(() => {}) // a press tries again, and tells
  })
  useEffect(() => whenIdle(() => preload()), [])
}
