/*
 * Mirrors the state of a native `details` element through `onToggle`, so the children mount on
 * opening and unmount, losing their state, on folding.
 */
import { ChevronRight } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import './Fold.css'

interface FoldProps {
  title: string
  /**
   * Read at mount only; later changes have no effect.
   */
  isOpen?: boolean
  children: ReactNode
}

/** Folds away what is seldom needed, or read once. */
export function Fold({ title, isOpen = false, children }: FoldProps) {
  const [isShown, setIsShown] = useState(isOpen)
  return (
    <details className="ui-details" open={isShown} onToggle={(event) => setIsShown(event.currentTarget.open)}>
      <summary>
        <ChevronRight aria-hidden="true" />
        {title}
      </summary>
      {isShown && <div>{children}</div>}
    </details>
  )
}
