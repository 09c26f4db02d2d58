import { type ReactNode, useRef, useState } from 'react'

interface KeptValueProps {
  value: number
  onChange: (value: number) => void
  children: (field: { value: number | null; onChange: (value: number | null) => void }) => ReactNode
}

/**
 * Lets a field be empty, or hold what can't be used, while the setup always has a figure: the one from before somebody
 * began to type, and not what the first digits happened to say.
 */
export function KeptValue({ value, onChange, children }: KeptValueProps) {
  const before = useRef(value)
  const [isUnusable, setIsUnusable] = useState(false)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only hears what happens in the field
    <div
      className="contents"
      onFocus={() => {
        before.current = value
      }}
      onBlur={() => setIsUnusable(false)}
    >
      {children({
        value: isUnusable ? null : value,
        onChange: (next) => {
          setIsUnusable(next === null)
          onChange(next ?? before.current)
        },
      })}
    </div>
  )
}
