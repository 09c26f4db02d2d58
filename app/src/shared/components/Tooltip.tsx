import { Tooltip as Base } from '@base-ui/react/tooltip'
import type { ReactElement, ReactNode } from 'react'

interface TooltipProps {
  /** Without content only the child is shown. */
  content: ReactNode
  position?: 'top' | 'bottom' | 'left' | 'right'
  /** One element that can take focus and has an accessible name of its own. */
  children: ReactElement
}

/** Shows a short text while its child is hovered or focused. */
export function Tooltip({ content, position = 'bottom', children }: TooltipProps) {
  if (!content) return children
  return (
    <Base.Root
      onOpenChange={(isOpen, details) => {
        // Escape is for the dialog or menu around it.
        if (!isOpen && details.reason === 'escape-key') details.allowPropagation()
      }}
    >
      <Base.Trigger render={children} delay={500} />
      <Base.Portal>
        <Base.Positioner side={position} sideOffset={6} className="ui-layer">
          <Base.Popup className="ui-tooltip">{content}</Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  )
}
