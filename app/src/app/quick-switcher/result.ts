import type { LucideIcon } from 'lucide-react'
import type { CommandWords } from './matching'

/** A line of the quick switcher. */
export interface Result {
  id: string
  label: string
  /** Tells results of one name apart. */
  detail?: string | undefined
  icon: LucideIcon
  /** Positions of the cameras that a row of a gear list belongs to. */
  cameras?: readonly number[]
  /** The address that the result opens, or what it does. */
  to?: string
  run?: () => void
}

export type Command = Result & CommandWords
