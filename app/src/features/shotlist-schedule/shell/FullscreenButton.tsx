import { Expand, Shrink } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { useFullscreenToggle } from '@/shared/hooks/ui/useFullscreenToggle'

/** Leaves nothing on the screen but the view: for a board on a monitor, or a plan that many look at. */
export function FullscreenButton() {
  const { t } = useTranslation()
  // The whole page: menus and dialogs stand outside the view, and would be hidden.
  const page = useRef(document.documentElement)
  const { isFullscreen, handleToggleFullscreen } = useFullscreenToggle(page)
  useEffect(() => {
    document.documentElement.toggleAttribute('data-fullscreen', isFullscreen)
    return () => document.documentElement.removeAttribute('data-fullscreen')
  }, [isFullscreen])
  return (
    <IconButton
      className="fullscreen"
      icon={isFullscreen ? Shrink : Expand}
      label={
        isFullscreen
          ? t('preproduction.fullscreen.leave', 'Leave full screen')
          : t('preproduction.fullscreen.enter', 'Full screen')
      }
      aria-pressed={isFullscreen}
      onClick={() => void handleToggleFullscreen()}
    />
  )
}
