import type { ReactNode } from 'react'
import { useAfterFrame } from '@/shared/hooks/ui/useAfterFrame'

interface AfterFrameProps<Value> {
  value: Value
  /** Draws the part, which has to be a `memo`: the page around it still renders with each letter. */
  children: (value: Value) => ReactNode
}

/** A part of a page in which nobody types: it follows an edit once that is on the screen. */
export const AfterFrame = <Value,>({ value, children }: AfterFrameProps<Value>) =>
  children(useAfterFrame(value))
