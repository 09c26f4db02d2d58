import { Popover as Base } from '@base-ui/react/popover'
import { type ReactElement, type ReactNode, use } from 'react'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { SavesAtOnce } from '@/shared/contexts/savesAtOnce'
import { classNames } from '@/shared/utils/classNames'
import './Menu.css'
import './Popover.css'

interface PopoverProps {
  /** The button that opens the panel. */
  trigger: ReactElement
  /** The accessible name of the panel. */
  label: string
  align?: 'start' | 'center' | 'end'
  side?: 'bottom' | 'top' | 'right' | 'left'
  isOpen?: boolean
  onOpenChange?: (open: boolean) => void
  className?: string
  children: ReactNode
}

/** A small panel beside its button, for a few fields or facts. */
export function Popover({
  trigger,
  label,
  align = 'start',
  side = 'bottom',
  isOpen,
  onOpenChange,
  className,
  children,
}: PopoverProps) {
  return (
    <Base.Root open={isOpen} onOpenChange={(open) => onOpenChange?.(open)}>
      <Base.Trigger render={trigger} />
      <Base.Portal>
        <Base.Positioner className="ui-layer" align={align} side={side} sideOffset={6} collisionPadding={8}>
          <Base.Popup
            className={classNames('ui-menu ui-popover', className)}
            data-read-only={use(ReadOnly) ? '' : undefined}
            aria-label={label}
          >
            <SavesAtOnce value>{children}</SavesAtOnce>
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  )
}
