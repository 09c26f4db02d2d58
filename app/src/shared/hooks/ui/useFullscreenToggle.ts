import { type RefObject, useEffect, useState } from 'react'

/** Older names of these functions, which Safari had for long. */
type OldDocument = Document & { webkitFullscreenElement?: Element | null; webkitExitFullscreen?: () => void }
type OldElement = Element & { webkitRequestFullscreen?: () => void }

const find = () => document.fullscreenElement ?? (document as OldDocument).webkitFullscreenElement ?? null

const enter = async (element: OldElement) =>
  element.requestFullscreen ? element.requestFullscreen() : element.webkitRequestFullscreen?.()

const leave = async () => {
  if (!find()) return
  await (document.exitFullscreen
    ? document.exitFullscreen()
    : (document as OldDocument).webkitExitFullscreen?.())
}

/** Shows a container alone on the screen. Phones that can't do that still get the flag, for the page to make room. */
export function useFullscreenToggle(container: RefObject<Element | null>) {
  const [isFullscreen, setIsFullscreen] = useState(false)
  useEffect(() => {
    const follow = () => setIsFullscreen(find() !== null)
    const events = ['fullscreenchange', 'webkitfullscreenchange']
    for (const event of events) document.addEventListener(event, follow)
    return () => {
      for (const event of events) document.removeEventListener(event, follow)
      void leave().catch(() => {}) // Another page is shown, which people can leave by themselves.
    }
  }, [])
  const handleToggleFullscreen = async () => {
    try {
      if (isFullscreen) await leave()
      else if (container.current) await enter(container.current)
    } catch {
      // Refused: the flag alone has to do.
    }
    setIsFullscreen(!isFullscreen)
  }
  return { isFullscreen, handleToggleFullscreen }
}
