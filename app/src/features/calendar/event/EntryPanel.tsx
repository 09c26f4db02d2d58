import { Popover as Base } from '@base-ui/react/popover'
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { Dialog } from '@/shared/components'
import { useFocusReturn } from '@/shared/hooks/ui/useFocusReturn'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import './EventPanel.css'

interface EntryPanelProps {
  /** The entry beside whose bar in the calendar the panel opens. */
  entryId: string
  title: string
  onClose: () => void
  children: ReactNode
}

/**
 * A list or a timeline has no bar for what is still being written, nor has a month for the days of another one. The button
 * of a project stands in the frame, and goes with the right to edit: there the timeline takes its place.
 */
const findAnchor = (entryId: string): Element | null =>
  document.querySelector(`[data-entry="${CSS.escape(entryId)}"]`) ??
  document.querySelector('[data-new-event], .cal-timeline')

/** Shows something beside its bar in the calendar; on phones as a sheet. */
export function EntryPanel({ entryId, title, onClose, children }: EntryPanelProps) {
  const isWide = useMediaQuery('(min-width: 768px)')
  const popup = useRef<HTMLDivElement>(null)
  const finalFocus = useFocusReturn(popup)
  const [anchor, setAnchor] = useState<Element | null>(null)
  // With each typed date the bar may be another one, or gone.
  useLayoutEffect(() => setAnchor(findAnchor(entryId)))
  if (!isWide) {
    return (
      <Dialog isOpen title={title} onClose={onClose}>
        {children}
      </Dialog>
    )
  }
  return (
    <Base.Root open onOpenChange={(open) => !open && onClose()}>
      <Base.Portal>
        <Base.Positioner
          className="event-layer"
          anchor={anchor}
          side="bottom"
          align="start"
          sideOffset={8}
          collisionPadding={12}
        >
          <Base.Popup
            ref={popup}
            className="ui-menu ui-popover event-panel"
            aria-label={title}
            finalFocus={finalFocus}
          >
            {children}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  )
}
