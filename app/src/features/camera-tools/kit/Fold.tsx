/*
 * Wraps its children in the browser's own details element, which opens and closes by itself;
 * `isOpen` sets its open attribute, closed unless given.
 */
import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import './Fold.css'

interface FoldProps {
  title: string
  isOpen?: boolean
  children: ReactNode
}

/** What is seldom needed, or read once. */
export function Fold({ title, isOpen = false, children }: FoldProps) {
  return (
    <details className="tool-fold" open={isOpen}>
      <summary>
        <ChevronRight aria-hidden="true" />
        {title}
      </summary>
      <div>{children}</div>
    </details>
  )
}
