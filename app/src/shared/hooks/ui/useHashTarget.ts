import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { showBelowHeader } from '@/shared/utils/scrollToAnchor'
import { safeDecodeURIComponent } from '@/shared/utils/uri'

/** Shows the section that the address names, when a page opens and whenever such a link is followed. */
export function useHashTarget(): void {
  const { hash, key } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: following the same link again scrolls again
  useEffect(() => {
    const id = safeDecodeURIComponent(hash.slice(1))
    const target = id && document.getElementById(id)
    if (target) showBelowHeader(target)
  }, [hash, key])
}
