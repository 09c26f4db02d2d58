import { useEffect, useEffectEvent } from 'react'

/** What closes the open sheets, the topmost last. Each has an entry in the browser's history for going back. */
const sheets: (() => void)[] = []
/** Where the page was when the last entry was made. */
let place = ''
let isReturning = false
let timer: ReturnType<typeof setTimeout> | undefined

const depthOf = () => Number(window.history.state?.sheets) || 0
const currentPlace = () => `${window.history.state?.key} ${window.location.href}`

/** Makes the entries that are missing, and leaves those of sheets that closed by themselves. */
function settle(): void {
  if (isReturning) return
  const depth = depthOf()
  if (depth > sheets.length) {
    isReturning = true
    window.history.go(sheets.length - depth)
    return
  }
  place = currentPlace()
  for (let next = depth + 1; next <= sheets.length; next++)
    window.history.pushState({ ...window.history.state, sheets: next }, '')
}

/** Once the page is drawn: one sheet may have made room for another, or for a page of its own. */
function settleSoon(): void {
  clearTimeout(timer)
  timer = setTimeout(settle)
}

function handleBack(event: PopStateEvent): void {
  // The router knows of no sheets, and has nothing to do where only one of them was left.
  if (currentPlace() === place) event.stopImmediatePropagation()
  if (!isReturning) for (const close of sheets.slice(depthOf()).reverse()) close()
  isReturning = false
  settleSoon()
}

/** On a phone the browser's way back closes the sheet on top, in place of leaving the page below it. */
export function useBackToClose(isOpen: boolean, onClose: () => void): void {
  const close = useEffectEvent(onClose)
  useEffect(() => {
    if (!isOpen || !window.matchMedia('(max-width: 767px)').matches) return
    const sheet = () => close()
    window.addEventListener('popstate', handleBack, { capture: true }) // once, however often
    sheets.push(sheet)
    settleSoon()
    return () => {
      sheets.splice(sheets.indexOf(sheet), 1)
      settleSoon()
    }
  }, [isOpen])
}
