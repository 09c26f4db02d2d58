import type { ReactNode } from 'react'
import './ResultLine.css'

interface ResultLineProps {
  label: ReactNode
  /** The amount with its currency. */
  children: ReactNode
}

/** What a figure is, and the figure at the right end. */
export const ResultLine = ({ label, children }: ResultLineProps) => (
  <p className="budget-result">
    <span>{label}</span>
    <b>{children}</b>
  </p>
)
