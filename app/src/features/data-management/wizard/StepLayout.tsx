import type { ReactNode } from 'react'
import './StepLayout.css'

interface StepLayoutProps {
  /** What the step asks for, as a `section` with its buttons in a `footer`. */
  children: ReactNode
  /** What follows from the step, beside its form. */
  side?: ReactNode
}

/** What somebody does on the left, beside it what it gives. */
export const StepLayout = ({ children, side }: StepLayoutProps) => (
  <div className="offload-columns">
    <div className="offload-main">{children}</div>
    {side}
  </div>
)

export const SideCard = ({ title, children }: { title: string; children: ReactNode }) => (
  <aside className="ui-card offload-side" aria-label={title}>
    <h2>{title}</h2>
    {children}
  </aside>
)
