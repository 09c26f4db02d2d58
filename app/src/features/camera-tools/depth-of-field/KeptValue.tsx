import { type ReactNode, useState } from 'react'

interface KeptValueProps {
  value: number
  onChange: (value: number) => void
  children: (field: { value: number | null; onChange: (value: number | null) => void }) => ReactNode
}

/** Lets a field be empty while somebody types a new figure: the setup goes on with the last one. */
export function KeptValue({ value, onChange, children }: KeptValueProps) {
  const [emptied, setEmptied] = useState<number | null>(null)
  return children({
    value: emptied === value ? null : value,
    onChange: (next) => {
      setEmptied(next === null ? value : null)
      if (next !== null) onChange(next)
    },
  })
}
