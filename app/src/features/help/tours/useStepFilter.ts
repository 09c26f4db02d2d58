import { useCallback } from 'react'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { WalkthroughStep } from './walkthrough'

/**
 * Answers whether this screen has what a step is about. What stands there decides, not what it is touched with: a tablet
 * lying down has the sidebar.
 */
export function useStepFilter() {
  const hasSidebar = useMediaQuery('(min-width: 1024px)')
  const isWide = useMediaQuery('(min-width: 768px)')
  const hasKeys = useMediaQuery('(hover: hover) and (pointer: fine)')
  return useCallback(
    ({ only }: Pick<WalkthroughStep, 'only'>) =>
      !only || { wide: isWide, sidebar: hasSidebar, 'bottom-bar': !hasSidebar, keys: hasKeys }[only],
    [isWide, hasSidebar, hasKeys],
  )
}
