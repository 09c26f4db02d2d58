import { type CSSProperties, useLayoutEffect, useRef, useState } from 'react'
import { useGrowingText } from '@/shared/hooks/ui/useGrowingText'
import { isComposing } from '@/shared/utils/isComposing'
import './GridText.css'

interface GridTextProps {
  label: string
  value: string
  onChange: (value: string) => void
  style?: CSSProperties
  placeholder?: string
  isReadOnly?: boolean
}

/** A cell to type into. Plain text until somebody does: hundreds of them pass while a list scrolls. */
export function GridText({ label, value, placeholder, isReadOnly, ...rest }: GridTextProps) {
  const [isOpen, setIsOpen] = useState(false)
  if (isOpen) return <OpenText label={label} value={value} {...rest} onClose={() => setIsOpen(false)} />
  return (
    <button
      type="button"
      tabIndex={-1}
      data-part="text"
      className="grid-text clip"
      aria-label={value ? undefined : label}
      onClick={(event) => {
        // With Shift, Ctrl or ⌘ a press selects the row.
        if (!event.shiftKey && !event.ctrlKey && !event.metaKey && !isReadOnly) setIsOpen(true)
      }}
    >
      {value || placeholder}
    </button>
  )
}

/** The field of an open cell, as high as its text, over the row below. */
function OpenText({
  label,
  value,
  onChange,
  style,
  onClose,
}: Omit<GridTextProps, 'placeholder' | 'isReadOnly'> & { onClose: () => void }) {
  const field = useRef<HTMLTextAreaElement>(null)
  useLayoutEffect(() => {
    const element = field.current
    element?.focus()
    element?.setSelectionRange(element.value.length, element.value.length)
  }, [])
  useGrowingText(field, value)
  return (
    <span className="grid-text-open">
      <textarea
        ref={field}
        rows={1}
        aria-label={label}
        value={value}
        style={style}
        onChange={(event) => onChange(event.target.value)}
        onBlur={onClose}
        onKeyDown={(event) => {
          if (event.key !== 'Escape' && (event.key !== 'Enter' || event.shiftKey)) return
          if (isComposing(event)) return
          event.preventDefault()
          event.stopPropagation()
          event.currentTarget.closest<HTMLElement>('[data-row-id]')?.focus()
        }}
      />
    </span>
  )
}
