import { memo, type ReactNode, useRef } from 'react'
import type { IconComponent } from './Button'
import { Popover } from './Popover'

interface FieldPanelProps {
  icon: IconComponent
  /** What the button does, such as "Choose time". */
  label: string
  className?: string
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  disabled: boolean | undefined
  /** The content of the open panel. */
  children: ReactNode
}

/** The button at the end of a field that opens a panel to choose from. Closed, it is not drawn anew with each letter. */
export const FieldPanel = memo(function FieldPanel({
  icon: Icon,
  label,
  className,
  isOpen,
  onOpenChange,
  disabled,
  children,
}: FieldPanelProps) {
  const last = useRef(children)
  if (children) last.current = children // the last content stays while the panel fades
  return (
    <Popover
      label={label}
      align="end"
      className={className}
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      trigger={
        <button
          type="button"
          className="ui-field-button"
          // The field has the keys; one more stop in each row would only slow them down.
          tabIndex={-1}
          aria-label={label}
          disabled={disabled}
        >
          <Icon />
        </button>
      }
    >
      {last.current}
    </Popover>
  )
})
