import { type CSSProperties, useLayoutEffect, useRef } from 'react'
import './GridText.css'

interface GridTextProps {
  label: string
  value: string
  onChange: (value: string) => void
  style?: CSSProperties
  placeholder?: string
}

const growsItself = typeof CSS !== 'undefined' && CSS.supports?.('field-sizing', 'content')

/** A cell to type into, as high as its text. */
export function GridText({ label, value, onChange, style, placeholder }: GridTextProps) {
  const field = useRef<HTMLTextAreaElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another text has another height
  useLayoutEffect(() => {
    const element = field.current
    if (growsItself || !element) return
    const fit = () => {
      element.style.height = 'auto'
      element.style.height = `${element.scrollHeight}px`
    }
    fit()
    let { width } = element.getBoundingClientRect()
    const observer = new ResizeObserver(([entry]) => {
      if (!entry || entry.contentRect.width === width) return
      width = entry.contentRect.width
      fit()
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [value])
  return (
    <textarea
      ref={field}
      className="grid-text"
      rows={1}
      tabIndex={-1}
      aria-label={label}
      placeholder={placeholder}
      value={value}
      style={style}
      onChange={(event) => onChange(event.target.value)}
      onKeyDown={(event) => {
        if (event.key !== 'Escape' && (event.key !== 'Enter' || event.shiftKey)) return
        if (event.nativeEvent.isComposing) return
        event.preventDefault()
        event.stopPropagation()
        event.currentTarget.closest<HTMLElement>('[data-row-id]')?.focus()
      }}
    />
  )
}
