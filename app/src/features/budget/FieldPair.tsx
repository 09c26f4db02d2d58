import type { ReactNode } from 'react'
import './FieldPair.css'

/** Two fields side by side. */
export const FieldPair = ({ children }: { children: ReactNode }) => (
  <div className="budget-pair">{children}</div>
)
