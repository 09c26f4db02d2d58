import type { CSSProperties } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './Provider.css'

interface ProviderProps {
  name: string
  /** Place in the palette of providers, from 1 to 12, or a colour as a "R G B" triple. */
  color: number | string
  /** How many units come from the provider, where several share them. */
  count?: number
  /** Shows only dot and count, as for the second and later providers of a row. */
  short?: boolean
  className?: string
}

/** A CSS value for the `--p` of dots and avatars. */
export const providerColor = (color: number | string): string =>
  typeof color === 'number' ? `var(--v2-provider-${((((color - 1) % 12) + 12) % 12) + 1})` : color

/** Who supplies something: a round dot and a name. */
export function Provider({ name, color, count, short = false, className }: ProviderProps) {
  return (
    <span
      className={classNames('ui-provider', className)}
      style={{ '--p': providerColor(color) } as CSSProperties}
      title={name}
    >
      {count !== undefined && <b>{count}</b>}
      <span className={short ? 'sr-only' : 'clip'}>{name}</span>
    </span>
  )
}
