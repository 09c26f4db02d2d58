/*
 * Looks at the page at intervals: input only notes its time, and each look weighs that time
 * against focus, menus, dialogs and visibility. While calm lasts, every look calls back again,
 * until `isWaiting` ends.
 */
import { useEffect, useEffectEvent } from 'react'
import { isDialogOpen } from '@/shared/utils/isDialogOpen'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'

const calmMs = 2000
const lookMs = 500

/** Calls back once nobody types, presses anything or has a dialog or a menu open: then something may come by itself. */
export function useCalmMoment(isWaiting: boolean, onCalm: () => void): void {
  const tell = useEffectEvent(onCalm)
  useEffect(() => {
    if (!isWaiting) return
    // Starting counts as use, so the first call comes after two seconds at the earliest.
    let lastUse = Date.now()
    const noteUse = () => {
      lastUse = Date.now()
    }
    const timer = setInterval(() => {
      const isInUse = Date.now() - lastUse < calmMs || isEditableTarget({ target: document.activeElement })
      const isChoosing = document.querySelector('[role="menu"]') !== null
      if (!isInUse && !isChoosing && !isDialogOpen() && document.visibilityState === 'visible') tell()
    }, lookMs)
    const uses = ['keydown', 'pointerdown', 'pointermove', 'wheel'] as const
    // Capturing hears input even where a handler further down stops it.
    for (const use of uses) window.addEventListener(use, noteUse, { capture: true, passive: true })
    return () => {
      clearInterval(timer)
      for (const use of uses) window.removeEventListener(use, noteUse, { capture: true })
    }
  }, [isWaiting])
}
