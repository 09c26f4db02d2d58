import type { ReactNode } from 'react'
import { Checkbox } from '@/shared/components'

interface OptionRowProps {
  checked: boolean
  onChange: (checked: boolean) => void
  label: ReactNode
  hint?: ReactNode
  disabled?: boolean
}

export function OptionRow({ checked, onChange, label, hint, disabled = false }: OptionRowProps) {
  return (
    <Checkbox
      checked={checked}
      onChange={onChange}
      disabled={disabled}
      className={disabled ? 'muted' : undefined}
    >
      <span>
        {label}
        {hint && <small className="muted block">{hint}</small>}
      </span>
    </Checkbox>
  )
}
