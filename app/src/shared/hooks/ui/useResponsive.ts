import { useEffect, useState } from 'react'

export type Breakpoint = 'mobile' | 'tablet' | 'laptop' | 'desktop'

export function breakpointOf(width: number): Breakpoint {
  if (width < 768) return 'mobile'
  if (width < 1024) return 'tablet'
  return width < 1280 ? 'laptop' : 'desktop'
}

const current = () => (typeof window === 'undefined' ? 'desktop' : breakpointOf(window.innerWidth))

/** Unused so far: the width class of the window. Prefer CSS where only the look changes. */
export function useResponsive() {
  const [breakpoint, setBreakpoint] = useState<Breakpoint>(current)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const handleResize = () => {
      clearTimeout(timer)
      timer = setTimeout(() => setBreakpoint(current()), 150)
    }
    window.addEventListener('resize', handleResize)
    return () => {
      clearTimeout(timer)
      window.removeEventListener('resize', handleResize)
    }
  }, [])
  return {
    breakpoint,
    isMobile: breakpoint === 'mobile',
    isTablet: breakpoint === 'tablet',
    isLaptop: breakpoint === 'laptop',
    isDesktop: breakpoint === 'desktop',
  }
}

/** Unused so far: whether the categories' drawer and the details' sheet of a list page are open. */
export function useMobileDrawers() {
  const [isCategoryDrawerOpen, setCategoryDrawer] = useState(false)
  const [isDetailSheetOpen, setDetailSheet] = useState(false)
  return {
    isCategoryDrawerOpen,
    isDetailSheetOpen,
    openCategoryDrawer: () => setCategoryDrawer(true),
    closeCategoryDrawer: () => setCategoryDrawer(false),
    toggleCategoryDrawer: () => setCategoryDrawer((open) => !open),
    openDetailSheet: () => setDetailSheet(true),
    closeDetailSheet: () => setDetailSheet(false),
  }
}

/** Unused so far: whether fingers press here, so that things have to be larger. */
export function useIsTouchDevice(): boolean {
  const [isTouch, setIsTouch] = useState(false)
  useEffect(() => {
    setIsTouch(
      'ontouchstart' in window || navigator.maxTouchPoints > 0 || matchMedia('(pointer: coarse)').matches,
    )
  }, [])
  return isTouch
}
